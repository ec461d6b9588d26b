#pragma once

#include "Foundation/helpers/runMode.h"

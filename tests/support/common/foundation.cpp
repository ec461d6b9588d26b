#include "support/common/foundation.h"

#include "support/common/paths.h"

TestFoundation::TestFoundation()
    : program(programFolder()), registry(folder.path("values.conf"), program.deliveredValuesFile()),
      documents(folder.path("Documents"), folder.path("Documents")) {}

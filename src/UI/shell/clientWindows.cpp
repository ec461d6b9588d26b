#include "UI/shell/clientWindows.h"

#include "UI/explorer/windowFactories.h"

const WindowFactories& clientWindows() {
    static constexpr WindowFactories factories{};
    return factories;
}

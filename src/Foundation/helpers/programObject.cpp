/*
 * Prints the accessor's name to standard error, then aborts without running destructors or exit
 * handlers.
 */
#include "Foundation/helpers/programObject.h"

#include <cstdio>
#include <cstdlib>

void abortForMissingObject(std::source_location accessor) {
    std::fprintf(stderr, "A program object is used before it exists, or after it has gone: %s\n",
                 accessor.function_name());
    std::abort();
}

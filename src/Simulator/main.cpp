#include <cstdio>

int main() {
    std::fputs("The simulated ECU is not available yet.\n", stderr);
    return 1;
}

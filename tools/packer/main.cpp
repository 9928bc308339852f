#include <cstdio>

#include "packer/PackData.h"

int main(int count, char** arguments) {
    if (count != 3 && count != 4) {
        std::fprintf(stderr, "usage: figwick-pack DATA BUILD [PACKAGES]\n");
        return 2;
    }
    return packer::PackData(arguments[1], arguments[2], count == 4 ? arguments[3] : "") ? 0 : 1;
}

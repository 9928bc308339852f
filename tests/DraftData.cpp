#include "DraftData.h"

std::string DraftData() {
    return FIGWICK_DRAFTS;  // the build names it for this source alone, so that the others can be shared
                            // between trees
}

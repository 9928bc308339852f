#include "engine/assets/Bundle.h"
#include "engine/assets/FontList.h"
#include "engine/assets/SpriteSheet.h"
#include "engine/core/DescribeClasses.h"

namespace engine {
namespace {

const DescribedClasses<BundleList, FontList, SheetFile> kAssetClasses;

}  // namespace
}  // namespace engine

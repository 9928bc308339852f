#include "game/ui/account/UIWindowWithdraw.h"

#include "engine/core/DescribeClasses.h"

namespace game {
namespace {

const engine::DescribedClasses<UIWindowWithdraw> kClass;

}  // namespace
}  // namespace game

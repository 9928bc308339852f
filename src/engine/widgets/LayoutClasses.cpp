#include "engine/core/DescribeClasses.h"
#include "engine/widgets/Anchor.h"
#include "engine/widgets/CenterOnChild.h"
#include "engine/widgets/DragForwarder.h"
#include "engine/widgets/PanelSpring.h"
#include "engine/widgets/ScrollBar.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Table.h"
#include "engine/widgets/TextInput.h"
#include "engine/widgets/Toggle.h"
#include "engine/widgets/WidgetTween.h"

namespace engine {
namespace {

const DescribedClasses<Anchor, CenterOnChild, DragForwarder, PanelSpring, ProgressBar, ScrollBar, ScrollView,
                       Slider, Table, TextInput, Toggle>
    kMovingClasses;
const DescribedClasses<TweenAlpha, TweenColor, TweenPosition, TweenRotation, TweenScale> kTweenClasses;

}  // namespace
}  // namespace engine

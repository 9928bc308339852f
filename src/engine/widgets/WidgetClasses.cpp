#include "engine/core/DescribeClasses.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/EffectSlot.h"
#include "engine/widgets/EventListener.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/SpriteWidget.h"
#include "engine/widgets/TextureWidget.h"
#include "engine/widgets/Typewriter.h"
#include "engine/widgets/UICamera.h"
#include "engine/widgets/UIRoot.h"

namespace engine {
namespace {

const DescribedClasses<Button, EffectSlot, EventListener, Label, Panel, SpriteWidget, TextureWidget,
                       TouchArea, Typewriter, UICamera, UIRoot, Widget>
    kWidgetClasses;

}  // namespace
}  // namespace engine

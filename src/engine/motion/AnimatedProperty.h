#pragma once

#include <string>
#include <string_view>

#include "engine/core/Math.h"
#include "engine/core/Ref.h"

namespace engine {

class Component;
class SceneObject;
struct FieldInfo;

// What a track of an animation may change; AnimatorController.h says what its values mean.
struct AnimatedPropertyName {
    enum class Kind { Position, Rotation, Scale, Color, Active, ShownChild, Field };

    AnimatedPropertyName(std::string objectPath, std::string propertyName);
    bool operator==(const AnimatedPropertyName&) const = default;

    std::string object, property;
    Kind kind;

    bool IsMotion() const { return kind <= Kind::Color; }  // the others are looks
    bool IsFactor() const { return kind == Kind::Scale || kind == Kind::Color; }
};

// Such a property in place: on an object below the animator's, with the value it has at rest.
class AnimatedProperty {
  public:
    explicit AnimatedProperty(const AnimatedPropertyName& name) : mName(&name) {}

    // False if there is no such object or field; everything else needs it to be there.
    bool Find(SceneObject& root);

    // What is either one thing or another goes from key to key in steps.
    bool Glides() const;
    void Set(Vector4 value);
    void GoToRest();

    // Where a motion without a first key begins: what was set last when the state was entered.
    void BeginState() { mBeginning = mValue; }
    Vector4 Beginning() const { return mBeginning; }
    bool WasFound() const { return mWasFound; }

  private:
    Vector4 AtRest() const;
    Vector4 Read() const;
    void Write(Vector4 value);

    const AnimatedPropertyName* mName;
    Ref<SceneObject> mObject;
    Ref<Component> mComponent;  // of a field
    const FieldInfo* mField = nullptr;
    bool mWasFound = false;
    Vector4 mRest, mValue, mBeginning;
};

}  // namespace engine

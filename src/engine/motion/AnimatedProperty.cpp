#include "engine/motion/AnimatedProperty.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/core/Describe.h"
#include "engine/core/SceneObject.h"

namespace engine {
namespace {

using Kind = AnimatedPropertyName::Kind;

Vector4 Multiply(Vector4 a, Vector4 b) {
    return {a.x * b.x, a.y * b.y, a.z * b.z, a.w * b.w};
}

Kind KindOf(std::string_view name) {
    constexpr std::array<std::string_view, 6> kNames{"position", "rotation", "scale",
                                                     "color",    "active",   "shownChild"};
    return static_cast<Kind>(std::find(kNames.begin(), kNames.end(), name) - kNames.begin());
}

// --- Fields: a number of any type, or a list of up to four

float ReadNumber(const TypeInfo& type, const void* field) {
    if (type.kind == TypeKind::Bool) return *static_cast<const bool*>(field) ? 1 : 0;
    if (type.kind == TypeKind::Float) {
        return type.size == sizeof(float) ? *static_cast<const float*>(field)
                                          : static_cast<float>(*static_cast<const double*>(field));
    }
    return static_cast<float>(static_cast<const IntegerType&>(type).Load(field));
}

void WriteNumber(const TypeInfo& type, void* field, float number) {
    if (type.kind == TypeKind::Bool) {
        *static_cast<bool*>(field) = number != 0;
    } else if (type.kind != TypeKind::Float) {
        static_cast<const IntegerType&>(type).Store(field, std::llround(number));
    } else if (type.size == sizeof(float)) {
        *static_cast<float*>(field) = number;
    } else {
        *static_cast<double*>(field) = number;
    }
}

bool IsNumber(const TypeInfo& type) {
    return type.kind <= TypeKind::Float || type.kind == TypeKind::Enumeration;
}

bool CanBeAnimated(const TypeInfo& type) {
    return IsNumber(type) ||
           (type.kind == TypeKind::List && IsNumber(static_cast<const ListType&>(type).element));
}

// --- Children

float ShownChildOf(const SceneObject& object) {
    const auto& children = object.Children();
    const auto shown =
        std::find_if(children.begin(), children.end(), [](auto* child) { return child->IsActiveSelf(); });
    return shown == children.end() ? 0 : static_cast<float>(shown - children.begin() + 1);
}

void ShowChild(const SceneObject& object, float number) {
    for (std::size_t i = 0; i < object.Children().size(); ++i) {
        object.Children()[i]->SetActive(static_cast<float>(i + 1) == number);
    }
}

}  // namespace

AnimatedPropertyName::AnimatedPropertyName(std::string objectPath, std::string propertyName)
    : object(std::move(objectPath)), property(std::move(propertyName)), kind(KindOf(property)) {}

bool AnimatedProperty::Find(SceneObject& root) {
    const bool isField = mName->kind == Kind::Color || mName->kind == Kind::Field;
    if (mObject && (!isField || mComponent)) return true;

    mObject = mName->object.empty() ? &root : root.FindChild(mName->object);
    if (!mObject) return false;
    if (isField) {
        mComponent = nullptr;
        for (Component* component : mObject->Components()) {
            const ClassDetails* details = component->GetClass().details;
            mField = details ? details->FindField(mName->property) : nullptr;
            if (!mField || !CanBeAnimated(*mField->type)) continue;
            mComponent = component;
            break;
        }
        if (!mComponent) return false;
    }
    if (!std::exchange(mWasFound, true)) {
        mRest = Read();
        mValue = mBeginning = AtRest();
    }
    return true;
}

bool AnimatedProperty::Glides() const {
    if (mName->kind != Kind::Field) return mName->IsMotion();
    return mField->type->kind != TypeKind::Bool && mField->type->kind != TypeKind::Enumeration;
}

void AnimatedProperty::Set(Vector4 value) {
    mValue = value;
    Write(mName->IsFactor() ? Multiply(mRest, value) : mName->IsMotion() ? mRest + value : value);
}

void AnimatedProperty::GoToRest() {
    mValue = AtRest();
    Write(mRest);
}

// The value with which `Set` leaves the property at rest.
Vector4 AnimatedProperty::AtRest() const {
    if (mName->IsFactor()) return {1, 1, 1, 1};
    return mName->IsMotion() ? Vector4{} : mRest;
}

Vector4 AnimatedProperty::Read() const {
    switch (mName->kind) {
        case Kind::Position: return ToVector4(mObject->LocalPosition());
        case Kind::Rotation: return ToVector4(mObject->LocalEuler());
        case Kind::Scale: return ToVector4(mObject->LocalScale());
        case Kind::Active: return {mObject->IsActiveSelf() ? 1.0f : 0.0f, 0, 0, 0};
        case Kind::ShownChild: return {ShownChildOf(*mObject), 0, 0, 0};
        case Kind::Color:
        case Kind::Field: break;
    }
    const void* field = mField->In(mComponent.Get());
    if (mField->type->kind != TypeKind::List) return {ReadNumber(*mField->type, field), 0, 0, 0};
    const auto& list = static_cast<const ListType&>(*mField->type);
    float numbers[4] = {};
    for (std::size_t i = 0; i < std::min<std::size_t>(list.Count(field), 4); ++i) {
        numbers[i] = ReadNumber(list.element, list.At(field, i));
    }
    return {numbers[0], numbers[1], numbers[2], numbers[3]};
}

void AnimatedProperty::Write(Vector4 value) {
    switch (mName->kind) {
        case Kind::Position: return mObject->SetLocalPosition(ToVector3(value));
        case Kind::Rotation: return mObject->SetLocalEuler(ToVector3(value));
        case Kind::Scale: return mObject->SetLocalScale(ToVector3(value));
        case Kind::Active: return mObject->SetActive(value.x != 0);
        case Kind::ShownChild: return ShowChild(*mObject, value.x);
        case Kind::Color:
        case Kind::Field: break;
    }
    void* field = mField->In(mComponent.Get());
    if (mField->type->kind != TypeKind::List) return WriteNumber(*mField->type, field, value.x);
    const auto& list = static_cast<const ListType&>(*mField->type);
    const float numbers[] = {value.x, value.y, value.z, value.w};
    for (std::size_t i = 0; i < std::min<std::size_t>(list.Count(field), 4); ++i) {
        WriteNumber(list.element, list.At(field, i), numbers[i]);
    }
}

}  // namespace engine

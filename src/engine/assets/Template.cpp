#include "engine/assets/Template.h"

#include <algorithm>
#include <cstring>

#include "engine/assets/TemplatePlan.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Renderer.h"

namespace engine {

// --- Values -----------------------------------------------------------------------------------------------

void* Template::Plan::Place::In(void* object) const {
    std::byte* at = static_cast<std::byte*>(object) + offset;
    for (const Step& step : steps) at = static_cast<std::byte*>(step.list->At(at, step.index)) + step.offset;
    return at;
}

Template::Plan::Place Template::Plan::Place::Inside(std::size_t fieldOffset) const {
    Place field = *this;
    (steps.empty() ? field.offset : field.steps.back().offset) += static_cast<std::uint32_t>(fieldOffset);
    return field;
}

Template::Plan::Place Template::Plan::Place::At(const ListType& list, std::size_t index) const {
    Place element = *this;
    element.steps.push_back({&list, static_cast<std::uint32_t>(index), 0});
    return element;
}

bool Template::Plan::Place::IsPartOf(const Place& field, const TypeInfo& type) const {
    return component == field.component && offset >= field.offset && offset < field.offset + type.size;
}

Template::Plan::Value::Value(Place where, const TypeInfo& typeOfValue, const void* value)
    : place(std::move(where)), type(&typeOfValue) {
    if (type->isPlain && type->size <= plain.size()) {
        std::memcpy(plain.data(), value, type->size);
        return;
    }
    void* copy = type->create();
    CopyValue(*type, value, copy);
    other = std::shared_ptr<const void>(copy, type->destroy);
}

std::size_t Template::Plan::DepthOf(std::uint32_t node) const {
    std::size_t depth = 0;
    for (; node != kNone; node = nodes[node].parent) ++depth;
    return depth;
}

std::size_t Template::Plan::Depth() const {
    std::size_t deepest = 0;
    for (std::uint32_t node = 0; node < nodes.size(); ++node) deepest = std::max(deepest, DepthOf(node));
    return deepest;
}

void Template::Plan::Forget(const Place& field, const TypeInfo& type) {
    const auto isPartOf = [&](const auto& earlier) { return earlier.place.IsPartOf(field, type); };
    std::erase_if(values, isPartOf);
    std::erase_if(links, isPartOf);
}

// --- Copies -----------------------------------------------------------------------------------------------

SceneObject& Template::Plan::Build(SceneObject* parent, Start start) const {
    newObjects.clear();
    for (const Node& node : nodes) {
        const bool isRoot = node.parent == kNone;
        SceneObject& object = SceneObject::Create(node.name, isRoot ? parent : newObjects[node.parent]);
        if (!node.isActive || (isRoot && start == Start::Inactive)) object.SetActive(false);
        if (!node.tag.empty()) object.SetTag(node.tag);
        if (node.layer != kUndefinedLayer) {
            object.SetLayer(node.layer);
        } else if (const SceneObject* above = object.Parent()) {
            object.SetLayer(above->Layer());
        }
        object.SetLocalPosition(node.position);
        object.SetLocalRotation(node.rotation);
        object.SetLocalScale(node.scale);
        newObjects.push_back(&object);
    }
    newComponents.clear();
    for (const ComponentNode& node : components) {
        auto* component = static_cast<Component*>(node.details->create());
        newObjects[node.node]->AdoptWithoutHooks(*component, node.details->info);
        if (!node.isEnabled) component->SetEnabled(false);
        newComponents.push_back(component);
    }
    for (const Value& value : values) {
        void* field = value.place.In(newComponents[value.place.component]);
        if (value.other) {
            CopyValue(*value.type, value.other.get(), field);
        } else {
            std::memcpy(field, value.plain.data(), value.type->size);
        }
    }
    for (const Link& link : links) {
        void* target = link.type->component ? static_cast<void*>(newComponents[link.target])
                                            : static_cast<void*>(newObjects[link.target]);
        link.type->set(link.place.In(newComponents[link.place.component]), target);
    }
    if (!followers.empty()) FollowSortingLayers(*newObjects.front());
    return *newObjects.front();
}

void Template::Plan::FollowSortingLayers(const SceneObject& root) const {
    const Renderer* above = root.Parent() ? root.Parent()->GetComponentInParent<Renderer>() : nullptr;
    for (const Follower& follower : followers) {
        const Renderer* leader =
            follower.leader == kNone ? above : static_cast<const Renderer*>(newComponents[follower.leader]);
        if (leader)
            static_cast<Renderer*>(newComponents[follower.component])->sortingLayer = leader->sortingLayer;
    }
}

Template::Template(std::unique_ptr<Plan> plan) : mPlan(std::move(plan)) {}
Template::~Template() = default;

const std::string& Template::Name() const {
    return mPlan->nodes.front().name;
}

SceneObject& Template::Create(SceneObject* parent, Start start) const {
    SceneObject& copy = mPlan->Build(parent, start);
    copy.FinishCreation();
    return copy;
}

SceneObject& Template::Create(Vector3 position, Quaternion rotation, Start start) const {
    SceneObject& copy = mPlan->Build(nullptr, start);
    copy.SetLocalPosition(position);
    copy.SetLocalRotation(rotation);
    copy.FinishCreation();
    return copy;
}

// --- What is missing --------------------------------------------------------------------------------------

// Looks into records, and at each element of a list.
bool Template::Plan::HasAllReferences(const Place& place, const TypeInfo& type) const {
    const auto isInside = [&](const auto& one) { return one.place.IsPartOf(place, type); };
    if (type.kind == TypeKind::Reference) {
        return static_cast<const ReferenceType&>(type).isOptional || std::ranges::any_of(links, isInside);
    }
    if (type.kind == TypeKind::Record) {
        return std::ranges::all_of(static_cast<const RecordType&>(type).record.details->fields,
                                   [&](const FieldInfo& field) {
                                       return HasAllReferences(place.Inside(field.offset), *field.type);
                                   });
    }
    if (type.kind != TypeKind::List) return true;
    const auto& list = static_cast<const ListType&>(type);
    if (list.element.kind != TypeKind::Reference) return true;
    const auto written = std::ranges::find_if(values, isInside);
    if (written == values.end()) return list.resize;  // unset lists are empty, unless their count is fixed
    return static_cast<std::size_t>(std::ranges::count_if(links, isInside)) == list.Count(written->Data());
}

std::string Template::MissingReferences() const {
    std::string missing;
    for (std::uint32_t i = 0; i < mPlan->components.size(); ++i) {
        const ClassDetails& details = *mPlan->components[i].details;
        for (const FieldInfo& field : details.fields) {
            if (mPlan->HasAllReferences({i, static_cast<std::uint32_t>(field.offset)}, *field.type)) continue;
            missing += (missing.empty() ? "" : ", ") + std::string(details.info.name) + "." +
                       std::string(field.name);
        }
    }
    return missing;
}

// --- Copies of live objects -------------------------------------------------------------------------------

namespace {

// Reads a live tree into a plan.
class TreeReader {
  public:
    using Plan = Template::Plan;
    explicit TreeReader(Plan& plan) : mPlan(plan) {}

    void Read(const SceneObject& root) {
        AddTree(root, Plan::kNone);
        for (std::uint32_t i = 0; i < mComponents.size(); ++i) {
            for (const FieldInfo& field : mPlan.components[i].details->fields) {
                const void* value = field.In(static_cast<const void*>(mComponents[i]));
                const Plan::Place place{i, static_cast<std::uint32_t>(field.offset)};
                mPlan.values.emplace_back(place, *field.type, value);
                AddLinks(place, *field.type, value);
            }
        }
    }

  private:
    void AddTree(const SceneObject& object, std::uint32_t parent) {
        const auto node = static_cast<std::uint32_t>(mPlan.nodes.size());
        mPlan.nodes.push_back({object.Name(), object.Tag(), object.Layer(), object.IsActiveSelf(),
                               object.LocalPosition(), object.LocalRotation(), object.LocalScale(), parent});
        mObjects.push_back(&object);
        for (const Component* component : object.Components()) {
            const ClassDetails* details = component->GetClass().details;
            if (!details || !details->create) {
                LogError(std::string("A copy lacks its ") + component->GetClass().name +
                         ": the class is not registered");
                continue;
            }
            mPlan.components.push_back({node, details, component->IsEnabled()});
            mComponents.push_back(component);
        }
        for (const SceneObject* child : object.Children()) AddTree(*child, node);
    }

    // References into the tree lead to the copies.
    void AddLinks(const Plan::Place& place, const TypeInfo& type, const void* value) {
        if (type.kind == TypeKind::Reference) {
            const auto& reference = static_cast<const ReferenceType&>(type);
            const void* target = reference.get(value);
            const std::uint32_t found =
                reference.component ? PositionOf(mComponents, target) : PositionOf(mObjects, target);
            if (found != Plan::kNone) mPlan.links.push_back({place, &reference, found});
        } else if (type.kind == TypeKind::Record) {
            for (const FieldInfo& field : static_cast<const RecordType&>(type).record.details->fields) {
                AddLinks(place.Inside(field.offset), *field.type, field.In(value));
            }
        } else if (type.kind == TypeKind::List) {
            const auto& list = static_cast<const ListType&>(type);
            if (list.element.kind < TypeKind::List) return;  // such elements hold no references
            for (std::size_t i = 0; i < list.Count(value); ++i) {
                AddLinks(place.At(list, i), list.element, list.At(value, i));
            }
        }
    }

    template <class Thing>
    static std::uint32_t PositionOf(const std::vector<const Thing*>& things, const void* thing) {
        const auto found =
            std::ranges::find(things, thing, [](const Thing* one) -> const void* { return one; });
        return !thing || found == things.end() ? Plan::kNone
                                               : static_cast<std::uint32_t>(found - things.begin());
    }

    Plan& mPlan;
    std::vector<const SceneObject*> mObjects;
    std::vector<const Component*> mComponents;
};

}  // namespace

std::shared_ptr<const Template> Template::Of(const SceneObject& object) {
    auto plan = std::make_unique<Plan>();
    TreeReader(*plan).Read(object);
    return std::make_shared<const Template>(std::move(plan));
}

SceneObject& CopyObject(const SceneObject& object, SceneObject* parent, Template::Start start) {
    return Template::Of(object)->Create(parent, start);
}

}  // namespace engine

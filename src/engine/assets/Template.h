#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/core/Math.h"

namespace engine {

class SceneObject;

// A tree of objects with their components and fields, ready to be copied into the scene. README.md shows how
// its text is written.
//
// In a copy all objects, fields and references are there before the first creation hook runs, and hooks run
// in tree order. Names are the template's own, to the letter.
class Template {
  public:
    // Left inactive: creation hooks run, enabling waits until the copy is switched on.
    enum class Start { Active, Inactive };

    // What is wrong in the text is logged in one line and left out; the rest works. `name` is for those
    // lines.
    static std::shared_ptr<const Template> Compile(std::string_view json, std::string_view name);
    // The same tree as a live object has it now.
    static std::shared_ptr<const Template> Of(const SceneObject& object);
    ~Template();

    const std::string& Name() const;  // of the tree's root, and so of every copy

    // A copy under a parent, or as a root of the current scene, placed there as in the template.
    SceneObject& Create(SceneObject* parent = nullptr, Start start = Start::Active) const;
    SceneObject& Create(Vector3 position, Quaternion rotation, Start start = Start::Active) const;

    // What the classes of its components ask for and it doesn't name, as "UIWindowMail.mList, …": described
    // references to objects and components, save those that are optional.
    std::string MissingReferences() const;

    struct Plan;  // for those who make templates
    explicit Template(std::unique_ptr<Plan> plan);
    const Plan& GetPlan() const { return *mPlan; }

  private:
    std::unique_ptr<Plan> mPlan;
};

// A copy of a live object and all below it.
SceneObject& CopyObject(const SceneObject& object, SceneObject* parent = nullptr,
                        Template::Start start = Template::Start::Active);

}  // namespace engine

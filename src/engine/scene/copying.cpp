/*
 * Copies a node tree in two passes: the first makes the nodes and components, the second copies
 * stored values and turns references within the tree to the copies. A table from an original's
 * handle to its copy links the passes and is cleared before the after-load steps run. Then the
 * copy gets its parent or becomes a root, takes the optional world pose, and goes to
 * LifeCycle::Settle last, which may call the first callbacks. TreeCopy does the work; the two free
 * functions choose the object to answer with.
 */
#include "engine/scene/copying.h"

#include "engine/assets/load_hooks.h"
#include "engine/loop/guard.h"
#include "engine/scene/life_cycle.h"
#include "engine/scene/scene_list.h"

namespace Lib::Engine
{

// One copy in the making.
class TreeCopy
{
public:
    // Copies the tree and answers with the copy of one of its objects.
    static Object& Copy(const SceneNode& original, const Object& wanted, SceneNode* parent,
                        std::optional<Pose> worldPose)
    {
        std::unique_ptr<SceneNode> made;
        Object* answer = nullptr;
        {
            // Empties the table also when Make or Fill throws, and before RunSteps: a step that
            // copied the same tree would otherwise meet the entries of this copy.
            struct Cleanup
            {
                const SceneNode& Original;
                ~Cleanup() { Forget(Original); }
            } cleanup{original};
            made = Make(original);
            Fill(original);
            answer = CopyOf(wanted);
        }
        RunSteps(*made);

        auto& root = *made;
        if (parent)
            parent->Attach(std::move(made));
        else
            SceneList::AddRoot(std::move(made));
        // A world pose depends on the parent, so it waits until the node is attached.
        if (worldPose)
        {
            root.GetTransform().SetPosition(worldPose->Position);
            root.GetTransform().SetRotation(worldPose->Rotation);
        }
        LifeCycle::Settle(root);
        return *answer;
    }

private:
    // The nodes and components of the tree by the handles of their originals. The table is shared by all
    // copies, because a new one for each would cost more than the copying.
    static Object*& CopyOf(const Object& original)
    {
        // Grows to the highest handle index asked for: index 7 with 5 entries makes 8, the new
        // ones null. A later call may move the table, so the returned reference is for use at
        // once.
        static auto& copies = *new std::vector<Object*>;
        if (copies.size() <= original.Handle().Index)
            copies.resize(original.Handle().Index + 1);
        return copies[original.Handle().Index];
    }

    static std::unique_ptr<SceneNode> Make(const SceneNode& original)
    {
        auto copy = std::make_unique<SceneNode>(original._name);
        copy->_isActive = original._isActive;
        copy->_isHidden = original._isHidden;
        copy->_layer = original._layer;
        CopyOf(original) = copy.get();

        for (auto& component : original._components)
        {
            auto& type = *component->Whole().Class;
            // A new node already has a transform. It serves as the copy when the class is the
            // same; another class goes through PutComponent.
            const bool isThere = component.get() == original._transform && &type == copy->_transform->Whole().Class;
            auto& other = isThere ? *copy->_transform : copy->PutComponent(type);
            CopyOf(*component) = &other;
        }
        copy->_transform->CopyPlace(*original._transform);

        for (auto& child : original._children)
            copy->AddChild(Make(*child));
        return copy;
    }

    // Needs the whole tree made, because a reference may point to a node further on.
    static void Fill(const SceneNode& original)
    {
        for (auto& component : original._components)
        {
            auto from = component->Whole();
            auto& copy = static_cast<Component&>(*CopyOf(*component));
            auto to = copy.Whole();
            CopyValue(to.Object, from.Object, *from.Class->Type);
            bool hasInner = false;
            // The values copied above still point into the original tree. Redirect stands on the
            // right of |=, so it runs for each slot even after an inner one was found.
            VisitReferences(to.Object, *to.Class->Type,
                            [&](void* slot, const TypeInfo& type) { hasInner |= !Redirect(slot, type); });
            if (hasInner)
                ReferToOwnParts(to, from);
        }
        for (auto& child : original._children)
            Fill(*child);
    }

    static void RunSteps(const SceneNode& copy)
    {
        for (auto& component : copy._components)
            Guard(component.get(), [&] { RunAfterLoad(component->Whole()); });
        for (auto& child : copy._children)
            RunSteps(*child);
    }

    static void Forget(const SceneNode& original)
    {
        CopyOf(original) = nullptr;
        for (auto& component : original._components)
            CopyOf(*component) = nullptr;
        for (auto& child : original._children)
            Forget(*child);
    }

    // False for a reference to an object inside the component.
    static bool Redirect(void* slot, const TypeInfo& type)
    {
        // Only Ref<T> names nodes and components. Plain pointers name assets, which are not copied.
        if (type.Pointer != &ObjectReferenceOps)
            return !type.Element->Class || type.Element->Class->Is(TypeOf<Object>());
        auto* object = static_cast<Object*>(type.Pointer->Get(slot));
        // An object outside the tree has no entry, so its reference stays as copied.
        if (auto* copy = object ? CopyOf(*object) : nullptr)
            type.Pointer->Set(slot, copy);
        return true;
    }
};

SceneNode& Instantiate(const SceneNode& original, SceneNode* parent, std::optional<Pose> worldPose)
{
    return static_cast<SceneNode&>(TreeCopy::Copy(original, original, parent, worldPose));
}

Component& InstantiateOf(const Component& original, SceneNode* parent, std::optional<Pose> worldPose)
{
    return static_cast<Component&>(TreeCopy::Copy(original.Node(), original, parent, worldPose));
}

}

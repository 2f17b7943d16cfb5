/*
 * Gives graph tests node types whose work can be seen from outside, a loader for graphs written as
 * text, and an environment to run them in. AddTypes comes first, then GraphFiles::Load builds a
 * graph, NodeOf fetches a node with its real type, and RunningEffect::Context supplies what ports
 * need to be read or fired. Nodes report to the shared Calls list, which tests have to clear
 * themselves.
 */
#pragma once

#include "battle/abilities/effects/ab_input_port.h"
#include "battle/abilities/effects/action_ports.h"
#include "battle/abilities/effects/effect_config.h"
#include "battle/abilities/effects/entity_ports.h"
#include "battle/abilities/effects/i_ecs_node.h"
#include "battle/foundation/component_table/component_table.h"
#include "config/abilities/ability_config.h"
#include "engine/assets/asset_store.h"
#include "engine/assets/content_folder.h"
#include "engine/describe/type_builder.h"
#include "engine/ecs/command_buffer.h"
#include "tests/support/preload.h"

#include <memory>
#include <string>
#include <vector>

// Small nodes for tests of graphs, and graphs from texts.
namespace Mechanic::Battle::Impl::Shared::Graph::Testing
{

using Component::Space::TransformComponent;
using Lib::Engine::TypeBuilder;

// what the nodes say when they are called
inline std::vector<std::string> Calls;

// Joins the guid and the text, so node "a" noting "Start" adds "a.Start".
inline void Note(const NodeConfig& node, std::string_view what)
{
    Calls.push_back(node.Guid() + "." + std::string(what));
}

// Two numbers and their sum.
class SumNode final : public NodeConfig
{
public:
    // Counts as 0 when neither an edge nor the file gives a value.
    DataInputPort<float> A;
    // The default holds until the file or an edge supplies another value.
    DataInputPort<float> B = 1;
    DataInputPort<int> Whole = 7;
    DataOutputPort<float> Sum;
    DataOutputPort<int> Three;
    DataOutputPort<float> Unbound;

    void OnEnable() override
    {
        // Nothing is stored: each read pulls A and B again through their edges, with the reader's
        // context.
        Sum.Bind([this](const EffectContext& context) { return A.GetValue(context) + B.GetValue(context); });
        Three.Bind([](const EffectContext&) { return 3; });
    }

    static void Describe(TypeBuilder<SumNode>& type)
    {
        type.Define<NodeConfig>({FIELD(A), FIELD(B), FIELD(Whole), FIELD(Sum), FIELD(Three), FIELD(Unbound)});
    }
};

// Ports that come with a member.
class Body
{
public:
    TriggerOutputPort OnHit;
    ActionOutputPort OnStart;

    static void Describe(TypeBuilder<Body>& type)
    {
        // As a PortContainer its ports join those of the node that holds it, each knowing the
        // member it came with.
        type.Define<Lib::NodeGraph::PortContainer>({FIELD(OnHit), FIELD(OnStart)});
    }
};

// Says what it hears, and passes starts on.
class EchoNode : public NodeConfig, public IEcsNode, public ILifecycleNode
{
public:
    ActionInputPort Start;
    InterruptInputPort Interrupt;
    ActionOutputPort OnStart;

    void OnEnable() override
    {
        Start.Bind([this](const EffectContext& context) {
            // Noted before the start is passed on, so a chain is recorded from its starter
            // onwards.
            Note(*this, "Start");
            OnStart.Invoke(context);
        });
        // Passes nothing on, so a chain of calls that reaches an Interrupt ends there.
        Interrupt.Bind([this](const EffectContext&) { Note(*this, "Interrupt"); });
    }

    Entity Spawn(const EffectContext& context) override { return context.EntityManager().CreateEntity(); }
    void TearDown(const EffectContext&) override {}
    ActionInputPort& GetStartInput() override { return Start; }
    void FinishNode(const EffectContext&) override {}
    void InterruptNode(const EffectContext&) override {}

    static void Describe(TypeBuilder<EchoNode>& type)
    {
        // Lower orders come first, which keeps these ports ahead of those that a derived node
        // adds; equal orders keep the order of this list.
        type.Define<NodeConfig>({
            FIELD(Start, .Order = -1000),
            FIELD(Interrupt, .Order = -1000),
            FIELD(OnStart, .Order = -500),
        });
    }
};

// Knows an entity, hits it, and listens to others that do.
class HitNode final : public EchoNode
{
public:
    TriggerInputPort Hit;
    Body Hitter;
    WhileInputPort While;
    ComponentInputPort<TransformComponent> Place;
    WhileOutputPort Contact;
    // Declares that the entity carries a transform, which an input looking for that component asks
    // for. Unknown returns the same entity without declaring it.
    EntityOutputPort Self = Exposes<TransformComponent>;
    EntityOutputPort Unknown;
    ABInputPort<Configs::EffectConfig> Effect;
    // Has no callback bound in OnEnable, so signals sent here cannot be heard.
    WhileInputPort Deaf;

    // Set by the test, and read anew whenever Self or Unknown is asked.
    Entity Target = Entity::Null;

    void OnEnable() override
    {
        // Binds Start and Interrupt; without this call the inherited inputs would have no
        // callbacks.
        EchoNode::OnEnable();
        Hit.Bind([this](const EffectContext&, Entity entity) { Note(*this, "Hit " + entity.ToString()); });
        // The first callback is for the begin and the second for the end.
        While.Bind([this](const EffectContext&, Entity entity) { Note(*this, "Begin " + entity.ToString()); },
                   [this](const EffectContext&, Entity entity) { Note(*this, "End " + entity.ToString()); });
        Self.Bind([this](const EffectContext&) { return Target; });
        Unknown.Bind([this](const EffectContext&) { return Target; });
    }

    static void Describe(TypeBuilder<HitNode>& type)
    {
        type.Define<EchoNode>({
            FIELD(Hit),
            FIELD(Hitter),
            FIELD(While),
            FIELD(Place),
            FIELD(Contact),
            FIELD(Self),
            FIELD(Unknown),
            FIELD(Effect),
            FIELD(Deaf),
        });
    }
};

inline void AddTypes()
{
    Preload::AddTypes<SumNode, Body, EchoNode, HitNode>();
    RegisterBattleComponents();
}

// Loads graphs that are given by the members of their files.
class GraphFiles
{
public:
    // Takes the members without outer braces, since the braces and "$type" are added here. Each
    // call lists the whole folder into a new store, so files from earlier calls can be referred
    // to, and loading a name again replaces its text.
    Configs::EffectConfig& Load(const std::string& name, const std::string& members)
    {
        _folder.Files[name + ".asset"] = R"({ "$type": "EffectConfig", )" + members + " }";
        auto faults = [this](const Lib::Engine::ContentFault& fault) { Faults.push_back(fault.Text()); };
        _stores.push_back(std::make_unique<Lib::Engine::AssetStore>(_folder, ListContent(_folder, faults), faults));
        return *_stores.back()->Load<Configs::EffectConfig>(name);
    }

    // what is in the file after a save
    std::string TextOf(const std::string& name) { return _stores.back()->TextOf(name); }

    // Collects over all loads and is never cleared here.
    std::vector<std::string> Faults;

private:
    // Declared before the stores, so it is destroyed after them.
    Lib::Engine::MemoryFolder _folder;
    // Older stores are kept because Load returned references to assets that they own.
    std::vector<std::unique_ptr<Lib::Engine::AssetStore>> _stores;
};

// Stands for a running effect: knows the entities, and numbers the assets that components name.
class RunningEffect : public ECS::ISystemEnvironment, public Lib::Engine::Resources::IResourceNumbers
{
public:
    // Becomes the current source of resource numbers for its lifetime and remembers the former
    // one. Effects that overlap must therefore end in reverse order.
    explicit RunningEffect(Configs::EffectConfig& graph, Configs::AbilityConfig* ability = nullptr)
        : _assets{&graph, ability},
          _before(SetInstance(this))
    {
        // Numbers start at 1: the graph is 1, an ability is 2, and 0 means that there is none.
        _component.EffectConfig = ResourceId<Configs::EffectConfig>(1);
        _component.RootAbility = ResourceId<Configs::AbilityConfig>(ability ? 2 : 0);
    }
    ~RunningEffect() override { SetInstance(_before); }

    // Refers to this effect, so the context must not outlive it.
    EffectContext Context() { return {*this, nullptr, Entity::Null, {}, _component}; }

    ECS::EntityManager& EntityManager() override { return _entities; }
    ECS::CommandBuffer& PostUpdateCommands() override { return _commands; }
    Lib::Engine::Object& Find(Lib::Engine::Resources::ResourceType&, std::uint16_t number) override
    {
        // Number 1 is the first entry, hence the subtraction; 0 must not be looked up.
        return *_assets[number - 1];
    }
    std::uint16_t NumberOf(Lib::Engine::Resources::ResourceType&, const Lib::Engine::Object&) override { return 0; }

private:
    ECS::EntityManager _entities;
    // Built from _entities, so it has to be declared after it.
    ECS::CommandBuffer _commands{_entities};
    Component::Effect::EffectComponent _component{};
    Lib::Engine::Asset* _assets[2];
    IResourceNumbers* _before;
};

// A node of an unrelated type throws std::bad_cast, while a HitNode can also be fetched as an
// EchoNode.
template <class T>
T& NodeOf(Configs::EffectConfig& graph, std::string_view guid)
{
    return dynamic_cast<T&>(*graph.Nodes.At(guid));
}

}

#include "client/presentation/actors/actor_animation_proxy.h"
#include "client/presentation/equipment/equipment_proxy.h"
#include "config/abilities/weapon_config.h"
#include "config/game_config/game_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/items/item_color_config.h"
#include "config/items/item_configs.h"
#include "engine/animation/skinned_mesh_renderer.h"
#include "tests/client/presentation/actors/actor_test.h"

#include <set>

namespace Mechanic::Battle::Impl::Client
{

using namespace Shared::Configs;
using Lib::Engine::SkinnedMeshRenderer;

namespace
{

class Dressing : public ActorTest
{
protected:
    void TakeFighter()
    {
        fighter = &Take("Preloaded/Actors/PlayerMale");
        mannequin = fighter->FindComponentBelow<Mannequin>();
    }

    void PutOn(const std::vector<AttachmentRequest>& requests)
    {
        for (auto& request : requests)
            mannequin->EnqueueAttachmentRequest(request);
        Settle(*mannequin);
    }

    std::string Shown() const
    {
        std::set<std::string> names;
        for (auto* renderer : ShownRenderers(mannequin->Node()))
            names.insert(ShortName(*renderer));
        std::string text;
        for (auto& name : names)
            text += (text.empty() ? "" : " ") + name;
        return text;
    }

    const std::vector<AttachmentRequest> iron{Head("IronHelmet"), Body("IronCuirass"), Legs("IronGreaves")};
    Ref<SceneNode> fighter;
    Ref<Mannequin> mannequin;
};

}

TEST_F(Dressing, ShowsWhatWasLastAskedFor)
{
    using Requests = std::vector<AttachmentRequest>;
    const auto cap = Head("LeatherCap"), hood = Head("StuddedCap", true), lost = Head("Lost");
    const auto jerkin = Body("LeatherJerkin");
    const auto boots = Legs("LeatherBoots");
    const struct
    {
        const char* Name;
        std::vector<Requests> Rounds; // loads end between them
        const char* Shown;
        int Attached;
        std::size_t Errors = 0;
    } cases[] = {
        {"all waits for the legs", {{Weapon("ShortSword"), Wings("BatWings"), cap, jerkin}}, "", 4},
        {"and comes with them",
         {{Weapon("ShortSword"), jerkin}, {cap}, {boots}},
         "LeatherBoots LeatherCap LeatherCollar LeatherJerkin Shield ShortSword",
         4},
        {"the head before the body",
         {{cap, boots}, {jerkin}},
         "LeatherBoots LeatherCap LeatherCollar LeatherJerkin",
         3},
        {"a hood hides the collar", {{cap, jerkin, boots}, {hood}}, "LeatherBoots LeatherJerkin StuddedCap", 4},
        {"the flag alone is a change",
         {{hood, jerkin, boots}, {Head("StuddedCap")}},
         "LeatherBoots LeatherCollar LeatherJerkin StuddedCap",
         4},
        {"collar and shield go with their owners",
         {{cap, jerkin, boots, Weapon("ShortSword")}, {Body("IronCuirass"), Weapon("GreatSword")}},
         "GreatSword IronCuirass LeatherBoots LeatherCap",
         6},
        {"the same again is dropped", {iron, iron}, "IronCuirass IronGreaves IronHelmet", 3},
        {"the later of two wins", {iron, {cap, hood, hood}}, "IronCuirass IronGreaves StuddedCap", 4},
        {"a failed load leaves the old one on", {iron, {lost, boots}}, "IronCuirass IronHelmet LeatherBoots", 4, 1},
        {"and yields to the next", {iron, {lost}, {cap}}, "IronCuirass IronGreaves LeatherCap", 4, 1},
        {"boots are no hat", {iron, {Head("LeatherBoots")}}, "IronCuirass IronGreaves IronHelmet", 3, 1},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.Name);
        const RecordedLog log;
        TakeFighter();
        auto attached = std::make_shared<int>();
        mannequin->OnAttachedEvent.Add([attached](AAttachment&) { ++*attached; });
        for (auto& round : c.Rounds)
            PutOn(round);
        EXPECT_EQ(Shown(), c.Shown);
        EXPECT_EQ(*attached, c.Attached);
        EXPECT_EQ(log.Lines().size(), c.Errors);
    }
}

TEST_F(Dressing, AFighterFromThePoolHasNothingOfTheLastOne)
{
    TakeFighter();
    auto sword = Weapon("ShortSword");
    sword.AnimationId = 6;
    PutOn({Head("LeatherCap"), Body("LeatherJerkin"), Legs("LeatherBoots"), sword});
    const Ref<AAttachment> cap = mannequin->GetAttachment(ItemSlot::Head);
    mannequin->EnqueueAttachmentRequest(Wings("BatWings"));

    const auto before = fighter;
    ObjectPool::ReturnOrDestroy(*fighter);
    TakeFighter();
    ASSERT_EQ(fighter, before);
    PutOn({Legs("IronGreaves")});

    EXPECT_EQ(Shown(), "IronGreaves");
    EXPECT_FALSE(cap);
    EXPECT_EQ(mannequin->GetAttachment<WeaponAttachment>(), nullptr);
    EXPECT_EQ(mannequin->Animator().GetInteger(ActorAnimationProxy::WEAPON_HASH), 0);
    EXPECT_THROW(mannequin->GetAttachment(ItemSlot::Ring), Lib::Engine::OutOfRangeError);
}

TEST_F(Dressing, ClothesFollowTheSkeletonInTheirColour)
{
    TakeFighter();
    auto& red = Load<ItemColorConfig>("Preloaded/Config/Items/Colors/Red");
    auto jerkin = Body("LeatherJerkin");
    jerkin.Color = &red;
    auto told = std::make_shared<AAttachment*>();
    PutOn({WithAttachmentPostprocessCallback(jerkin, [told](AAttachment& worn) { *told = &worn; }), Head("LeatherCap"),
           Legs("LeatherBoots")});

    auto& body = *mannequin->GetAttachment<BodyAttachment>();
    EXPECT_EQ(*told, &body);
    for (auto* piece : {&body.Node(), body.AdditionalRoot()})
    {
        auto& renderer = *piece->FindComponent<SkinnedMeshRenderer>();
        EXPECT_EQ(std::ranges::count(renderer.Bones, mannequin->LeftFoot), 1);
        EXPECT_EQ(renderer.Block().GetColor(Lib::Engine::ShaderPropertyId("_DyeR")), red.PrimaryColor);
        EXPECT_EQ(piece->Layer(), mannequin->Node().Layer());
    }
}

TEST_F(Dressing, ASkeletonThatLacksABoneIsLoggedAndBoundAsFarAsItGoes)
{
    TakeFighter();
    Destroy(mannequin->LeftFoot->Node());
    Pass(FrameTime);
    EXPECT_FALSE(Load("Wear/Armor/IronHelmet_Male").FindComponent<HeadAttachment>()->Fits(mannequin->Node()));

    const RecordedLog log;
    PutOn({Head("IronHelmet")});
    auto& bones = mannequin->GetAttachment(ItemSlot::Head)->Node().FindComponent<SkinnedMeshRenderer>()->Bones;
    EXPECT_EQ(std::ranges::count_if(bones, [](auto bone) { return !bone; }), 1);
    EXPECT_EQ(log.Lines().size(), 2u);
}

TEST_F(Dressing, AChangeOfClothesKeepsWhatMustNotStartAgain)
{
    using enum AnimatorRebindStrategy;
    const struct
    {
        const char* Parameter;
        int Value;
        AnimatorRebindStrategy Strategy;
        const char* State;
    } cases[] = {
        {"IsDead", 1, DontSaveState, "Lie"},
        {"Winner", 1, DontSaveState, "Win"},
        {"Action", 20, DontSaveState, "Stand"},
        {"Action", 20, SaveState, "MeleeIdle"},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.State);
        TakeFighter();
        auto sword = Weapon("GreatSword");
        sword.AnimationId = 2;
        PutOn({sword, Head("LeatherCap")});
        auto& animator = mannequin->Animator();
        animator.SetFloat(ActorAnimationProxy::VELOCITY_Z_HASH, 5);
        animator.SetInteger(Lib::Engine::AnimatorHash(c.Parameter), c.Value);
        Pass(1);

        auto helmet = Head("IronHelmet");
        helmet.RebindStrategy = c.Strategy;
        Load("Wear/Armor/IronHelmet_Male");
        PutOn({helmet});
        EXPECT_TRUE(animator.State().Is(c.State));
        EXPECT_EQ(animator.GetInteger(ActorAnimationProxy::WEAPON_HASH), 2);
        EXPECT_EQ(animator.GetFloat(ActorAnimationProxy::VELOCITY_Z_HASH), 5);
    }
}

TEST_F(Dressing, AWeaponShinesFromItsGradeOn)
{
    const auto lowest = GameConfigProvider::Instance().GetGameConfig().GeneralLootConfig.ShinyWeaponsGrade;
    const struct
    {
        int Grade;
        bool MayShine, Shines;
    } cases[] = {{lowest - 1, true, false}, {lowest, true, true}, {lowest, false, false}};
    for (auto& c : cases)
    {
        TakeFighter();
        auto staff = Weapon("AshStaff");
        staff.Grade = static_cast<std::uint16_t>(c.Grade);
        staff.GradeIsShiny = c.MayShine;
        PutOn({staff, Head("LeatherCap"), Body("LeatherJerkin"), Legs("LeatherBoots")});
        auto& worn = mannequin->GetAttachment(ItemSlot::Weapon)->Node();
        EXPECT_EQ(ShownRenderers(worn)[0]->MaterialInUse(0)->GetShader()->Name().ends_with("ShinyWeapon"), c.Shines)
            << c.Grade << c.MayShine;
    }
}

TEST_F(Dressing, ABattleAsksOnlyForWhatHasChanged)
{
    using Lib::Engine::Resources::ResourceId;
    auto item = [](const std::string& name) {
        return EquipmentProxy::Item{
            ResourceId<AWearableMetaItemConfig>::GetId(&Load<AWearableMetaItemConfig>("Preloaded/Config/" + name)),
            1,
            {},
            {}};
    };
    Shared::Component::Inventory::EquippedItems items{item("Items/IronHelmet"),  item("Items/IronCuirass"),
                                                      item("Items/IronGreaves"), item("Weapons/GreatSword"),
                                                      item("Weapons/AshStaff"),  true,
                                                      item("Rings/RubyRing"),    item("Wings/BatWings")};
    auto dress = [&] {
        fighter->FindComponent<EquipmentProxy>()->Dress(items, true);
        Settle(*mannequin);
        return Shown();
    };
    TakeFighter();
    EXPECT_EQ(dress(), "BatWings GreatSword IronCuirass IronGreaves IronHelmet");

    const Ref<AAttachment> helmet = mannequin->GetAttachment(ItemSlot::Head);
    items.Head.Color = ResourceId<ItemColorConfig>::GetId(&Load<ItemColorConfig>("Preloaded/Config/Items/Colors/Gold"));
    items.SelectWeapon(false);
    EXPECT_EQ(dress(), "AshStaff BatWings IronCuirass IronGreaves IronHelmet");
    EXPECT_TRUE(helmet);

    // the next user of the view has the same items
    ObjectPool::ReturnOrDestroy(*fighter);
    TakeFighter();
    EXPECT_EQ(dress(), "AshStaff BatWings IronCuirass IronGreaves IronHelmet");

    const RecordedLog log;
    items = {};
    items.Body.ItemConfig = ResourceId<AWearableMetaItemConfig>(60'000);
    items.Legs = item("Items/LeatherBoots");
    EXPECT_EQ(dress(), "IronCuirass IronHelmet LeatherBoots");
    EXPECT_EQ(log.Lines().size(), 1u);
}

}

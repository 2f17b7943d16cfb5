#pragma once

#include "engine/loop/fiber.h"
#include "tests/support/rehearsal/server.h"

#include <map>

namespace Rehearsal
{

// A battle that a walk, a test or a benchmark directs. It acts on the server only: all reaches the client by real
// snapshots.
//
// - Those on it go by names, the player by "me". Configs go by theirs. Unknown ones are an ArgumentError.
// - Places are measured from where the player was put.
class Stage final : private Lib::Engine::FiberHost
{
public:
    static constexpr auto Me = "me";

    // empty when the client is logged in and shows its menus
    static std::string ObstacleToOpening();

    // Sends the client there, which takes some frames.
    explicit Stage(Plan plan);
    ~Stage() override;

    Rehearsal::Server Server;

    // Sends the client back to its menus, which takes some frames.
    static void Leave();

    // Why it cannot begin yet; empty when the player sees the battle.
    std::string Obstacle();

    void AddFighter(const std::string& name, const Role& role, Vector2 place);
    // Without its mind it does only what it is told.
    void AddActor(const std::string& name, const std::string& config, Vector2 place, bool hasMind);
    void AddLoot(const std::string& item, Vector2 place, int level = 1);
    // monsters, chests and loot
    void Clear();

    Entity Find(const std::string& name);
    Vector2 PlaceOf(const std::string& name);

    void Move(const std::string& name, Vector2 place);
    void MoveOnMap(const std::string& name, Vector2 point) { Move(name, point - Server.Origin()); }
    void Turn(const std::string& name, Vector2 direction);
    // The colour may be empty.
    void Dress(const std::string& name, const std::string& item, const std::string& color = {}, int level = 1);
    void SetHealth(const std::string& name, float share);
    // With all that clients hear of a blow. A negative amount heals.
    void Hurt(const std::string& name, int amount, bool isCritical);
    // as a blow of that killer would; none: the zone
    void Strike(const std::string& name, const std::optional<std::string>& killer);
    void GiveStatus(const std::string& name, const std::string& status, float seconds);
    // only its tag: a real win ends the battle as soon as the meta server has answered
    void MarkAsWinner(const std::string& name);
    void SendToAstralWorld(const std::string& name);
    void LeaveAstralWorld(const std::string& name);

    // On the map. It stays so while the zone pauses.
    void SetCircle(Vector2 centre, float radius);
    // the one to which it will move
    void SetNextCircle(Vector2 centre, float radius);

    // Until the next call; zero stops him. The player walks by his own controls.
    void Walk(const std::string& name, Vector2 direction);
    // Any ability, whatever its cooldown, at the point so far from the caster. A held one is released after the
    // seconds.
    void Cast(const std::string& name, const std::string& ability, Vector2 way, double heldSeconds);

    Mechanic::Battle::Impl::Server::BattleWorld& Battle();
    Lib::Engine::ECS::EntityManager& Entities() { return Battle().Entities(); }

private:
    struct Member
    {
        Entity Self;
        std::optional<Vector2> Direction{};
        const Mechanic::Battle::Impl::Shared::Configs::AbilityConfig* HeldAbility = nullptr;
        double ReleaseTime = 0;
    };

    bool CanRunFibers() const override { return true; }
    Lib::Engine::Fiber Run();
    void Act(Member& member);
    Member& MemberNamed(const std::string& name);

    std::map<std::string, Member> _members;
};

}

#pragma once

#include "core/math/polynomial_hash.h"
#include "engine/ecs/query.h"
#include "tests/programs/match/reporter.h"
#include "tests/support/staged/match.h"

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace Mechanic::Battle::Staged
{

// What happens in one match, gathered by looking at it after each tick.
class Story
{
public:
    enum class Cause
    {
        Fighter,
        Monster,
        Zone,
        Count
    };
    using DeathCounts = std::array<int, std::size_t(Cause::Count)>;

    // as it begins
    struct Stage
    {
        double Time;
        Vector2 Center;
        float Radius;
        int Fighters;
        int Monsters;
        int ChestsBroken;
        int ItemsTaken;
        // of what the living wear
        float MeanGrade;
    };

    struct Life
    {
        Entity Fighter;
        std::string Name;
        // a point per tick in which he has moved
        std::vector<Vector2> Path{};
        // at each point; none for a novice
        std::vector<const Impl::Server::Bots::BotGoal*> Goals{};
        // of the points, so many are in the astral world
        std::size_t AstralSteps = 0;
        // when he last lost his feet, and why
        std::optional<double> FallTime{};
        Cause FallCause = Cause::Fighter;
        std::string Killer{};
        bool IsDead = false;
    };

    // of a match that has started
    Story(Match& match, const Reporter& reporter);

    void Observe(double now, double tickSeconds);

    // The stages, the places and the figures. The client's packets count in the hash.
    void Print(std::uint32_t packetHash) const;

    // Empty when one team has won, and every other has the place that is its due.
    std::string FindFault() const;

    double Duration() const { return _now; }
    const std::vector<Stage>& Stages() const { return _stages; }
    const std::vector<Life>& Lives() const { return _lives; }
    DeathCounts Deaths() const;

private:
    void Follow(Life& life);
    void NoteFall(Life& life);
    Stage MeasureStage();
    std::string NameOf(Entity entity) const;
    void PrintPlaces() const;
    void PrintTickTimes() const;

    Match& _match;
    ECS::EntityManager& _entities;
    const Reporter& _reporter;
    ECS::Query _monsters;
    ECS::Query _deaths;

    double _now = 0;
    int _chestsBroken = 0;
    std::vector<Stage> _stages;
    std::vector<Life> _lives;
    std::vector<double> _tickSeconds;
    Lib::Engine::Mathematics::PolynomialHash _hash{0};
};

}

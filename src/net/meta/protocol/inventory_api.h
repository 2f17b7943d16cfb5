#pragma once

// What a player owns and wears, and its changes.

#include "battle/foundation/model/equipment_data.h"
#include "engine/base/ordered_map.h"
#include "net/meta/protocol/server_response_base.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace Api::Protocol::Message::HttpCalls::RequestBody
{

// What is worn, by ids in the player's inventory.
struct EquipmentUpdate
{
    std::optional<std::uint32_t> Body;
    std::optional<std::uint32_t> Head;
    std::optional<std::uint32_t> Legs;
    std::optional<std::uint32_t> Class;

    static EquipmentUpdate From(const HttpResponse::Models::EquipmentData& equipment);

    bool operator==(const EquipmentUpdate&) const = default;

    static void Describe(Lib::Engine::TypeBuilder<EquipmentUpdate>& type);
};

}

namespace Api::Protocol::Message::HttpResponse::Models
{

// Crates and colours come in amounts, by the ids of their configs.
struct InventoryData
{
    Lib::Engine::Map<std::string, std::uint32_t> Crates; // unopened
    std::vector<InventoryItem> Items;
    std::uint32_t LastEntityId = 0;
    std::vector<InventoryPlayerClass> Classes;
    Lib::Engine::Map<std::string, std::uint32_t> Colors;
    std::vector<std::string> Models;

    static void Describe(Lib::Engine::TypeBuilder<InventoryData>& type);
};

struct PlayerInventoryResult
{
    EquipmentData Equipment;
    InventoryData Inventory;

    static void Describe(Lib::Engine::TypeBuilder<PlayerInventoryResult>& type);
};

struct EquipmentUpdateData
{
    HttpCalls::RequestBody::EquipmentUpdate Equipment;
    InventoryData Inventory;

    static void Describe(Lib::Engine::TypeBuilder<EquipmentUpdateData>& type);
};

struct ItemLevelUpResult : EquipmentUpdateData
{
    std::int32_t Fee = 0; // soft currency

    static void Describe(Lib::Engine::TypeBuilder<ItemLevelUpResult>& type);
};

}

namespace Api::Protocol::Message::HttpResponse
{

// An answer with all that the player has now. Asking one without a result is an InvalidOperationError.
class IInventoryUpdatedResponse
{
public:
    virtual ~IInventoryUpdatedResponse() = default;

    virtual HttpCalls::RequestBody::EquipmentUpdate Equipment() const = 0;
    virtual const Models::InventoryData& Inventory() const = 0;
};

class ISoftCurrencyReducedResponse
{
public:
    virtual ~ISoftCurrencyReducedResponse() = default;

    virtual std::int32_t SoftCurrencyFee() const = 0;
};

template <class TResult>
struct AEquipmentResponse : ServerResponseBaseWithResult<TResult>, IInventoryUpdatedResponse
{
    HttpCalls::RequestBody::EquipmentUpdate Equipment() const override { return this->GetResult().Equipment; }
    const Models::InventoryData& Inventory() const override { return this->GetResult().Inventory; }
};

struct ALevelUpResponse : AEquipmentResponse<Models::ItemLevelUpResult>, ISoftCurrencyReducedResponse
{
    std::int32_t SoftCurrencyFee() const override { return GetResult().Fee; }
};

struct InventoryResponse final : ServerResponseBaseWithResult<Models::PlayerInventoryResult>, IInventoryUpdatedResponse
{
    HttpCalls::RequestBody::EquipmentUpdate Equipment() const override
    {
        return HttpCalls::RequestBody::EquipmentUpdate::From(GetResult().Equipment);
    }
    const Models::InventoryData& Inventory() const override { return GetResult().Inventory; }
};

struct EquipmentUpdateResponse final : AEquipmentResponse<Models::EquipmentUpdateData>
{};

struct ItemChangeColorOrModelResponse final : AEquipmentResponse<Models::EquipmentUpdateData>
{};

struct ItemLevelUpResponse final : ALevelUpResponse
{};

struct ClassLevelUpResponse final : ALevelUpResponse
{};

}

namespace Api::Protocol::Message::HttpCalls
{

struct InventoryRequest final : GetRequest<HttpResponse::InventoryResponse>
{
    std::string RequestPath() const override { return "private/v1/inventory/"; }
};

struct EquipmentUpdateRequest final : PostRequest<HttpResponse::EquipmentUpdateResponse>
{
    RequestBody::EquipmentUpdate Equipment{};

    EquipmentUpdateRequest() = default;
    explicit EquipmentUpdateRequest(RequestBody::EquipmentUpdate equipment);

    std::string RequestPath() const override { return "private/v2/equipment/"; }

    static void Describe(Lib::Engine::TypeBuilder<EquipmentUpdateRequest>& type);
};

struct ItemLevelUpRequest final : PostRequest<HttpResponse::ItemLevelUpResponse>
{
    std::uint32_t TargetId = 0;
    std::vector<std::uint32_t> ItemIds; // used up

    ItemLevelUpRequest() = default;
    ItemLevelUpRequest(std::uint32_t targetId, std::vector<std::uint32_t> itemIds);

    std::string RequestPath() const override { return "private/v1/level_up/"; }

    static void Describe(Lib::Engine::TypeBuilder<ItemLevelUpRequest>& type);
};

struct ClassLevelUpRequest final : PostRequest<HttpResponse::ClassLevelUpResponse>
{
    std::string Class;

    ClassLevelUpRequest() = default;
    explicit ClassLevelUpRequest(std::string playerClass);

    std::string RequestPath() const override { return "private/v1/level_up_class/"; }

    static void Describe(Lib::Engine::TypeBuilder<ClassLevelUpRequest>& type);
};

struct ItemChangeColorsRequest final : PostRequest<HttpResponse::ItemChangeColorOrModelResponse>
{
    struct Target
    {
        std::uint32_t TargetId = 0;
        std::string Color;

        static void Describe(Lib::Engine::TypeBuilder<Target>& type);
    };

    std::vector<Target> Targets;

    ItemChangeColorsRequest() = default;
    explicit ItemChangeColorsRequest(std::vector<Target> targets);

    std::string RequestPath() const override { return "private/v2/modification/change_colors/"; }

    static void Describe(Lib::Engine::TypeBuilder<ItemChangeColorsRequest>& type);
};

struct ItemChangeModelsRequest final : PostRequest<HttpResponse::ItemChangeColorOrModelResponse>
{
    struct Target
    {
        std::uint32_t TargetId = 0;
        std::string Model;

        static void Describe(Lib::Engine::TypeBuilder<Target>& type);
    };

    std::vector<Target> Targets;

    ItemChangeModelsRequest() = default;
    explicit ItemChangeModelsRequest(std::vector<Target> targets);

    std::string RequestPath() const override { return "private/v2/modification/change_models/"; }

    static void Describe(Lib::Engine::TypeBuilder<ItemChangeModelsRequest>& type);
};

}

#include "engine/render/renderer.h"

#include "engine/base/error.h"
#include "engine/describe/type_builder.h"
#include "engine/render/frame/culling.h"

namespace Lib::Engine
{

Renderer::~Renderer() { Culling::Remove(*this); }

void Renderer::OnSwitched(bool isOn) { isOn ? Culling::Add(*this) : Culling::Remove(*this); }

bool Renderer::IsVisible() const { return IsOn() && _seenInRound == Culling::Round(); }

void Renderer::SetSharedMaterial(Ref<Material> material, int slot)
{
    if (slot < 0)
        throw OutOfRangeError("Slots begin at 0.", "slot");
    const auto index = static_cast<std::size_t>(slot);
    _sharedMaterials.resize(std::max(_sharedMaterials.size(), index + 1));
    if (index < _ownMaterials.size() && _ownMaterials[index])
    {
        // handed back its own one, it goes on with that
        if (material == _ownMaterials[index].get())
            return;
        _ownMaterials[index].reset();
    }
    _sharedMaterials[index] = material;
}

std::span<const Ref<Material>> Renderer::OwnMaterials()
{
    _ownMaterials.resize(_sharedMaterials.size());
    _ownReferences.resize(_sharedMaterials.size());
    for (std::size_t slot = 0; slot < _sharedMaterials.size(); ++slot)
    {
        if (!_ownMaterials[slot] && _sharedMaterials[slot])
            _ownMaterials[slot] = _sharedMaterials[slot]->Copy();
        _ownReferences[slot] = _ownMaterials[slot].get();
    }
    return _ownReferences;
}

Ref<Material> Renderer::OwnMaterial()
{
    auto materials = OwnMaterials();
    return materials.empty() ? nullptr : materials.front();
}

Material* Renderer::MaterialInUse(int slot) const
{
    const auto index = static_cast<std::size_t>(slot);
    if (index < _ownMaterials.size() && _ownMaterials[index])
        return _ownMaterials[index].get();
    return index < _sharedMaterials.size() ? _sharedMaterials[index].Get() : nullptr;
}

void Renderer::Describe(TypeBuilder<Renderer>& type)
{
    type.Define<Component>({
        FIELD(_sharedMaterials, .Json = "Materials"),
        FIELD(CastsShadows),
        FIELD(IsStill),
        FIELD(BlobRadius),
    });
}

}

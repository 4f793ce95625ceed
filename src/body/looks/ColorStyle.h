// Gives structures colours by their place in the hierarchy: structures of one group get colours of one family.
#pragma once

#include <map>
#include <string>

#include "engine/base/Color.h"

namespace atlas {

class ModelObject;

class SomavistaStyle {
public:
    virtual ~SomavistaStyle() = default;
    virtual bool IsSharedMaterial() const { return true; }
};

class ColorStyle final : public SomavistaStyle {
public:
    bool IsSharedMaterial() const override { return false; }
    // NullColor for a structure without a group.
    engine::Color GetColor(const ModelObject& modelObject);

private:
    std::map<std::string, std::size_t> _rows;                    // of the palette, by group
    std::array<std::map<std::string, std::size_t>, 4> _columns;  // by the last group, for each row
};

}  // namespace atlas

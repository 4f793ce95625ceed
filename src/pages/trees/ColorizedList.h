// The structures that a table has coloured with their rows' colours. Every switch is a scene action that can be undone.
#pragma once

#include "state/ModelObjects.h"

namespace atlas {

class ColorizedList {
public:
    void Init(const ModelObjectList& colorized);
    void MapModelObjects(const ModelObjectMapping& mapping);

    void Add(const ModelObjectPtr& relatedObject);
    void Remove(const ModelObjectPtr& relatedObject);
    void SwitchAll(bool isColorized, const ModelObjectList& except = {});  // the list itself stays
    void Clear();

    bool Has(const ModelObjectPtr& object) const { return Contains(_list, object); }
    auto begin() const { return _list.begin(); }
    auto end() const { return _list.end(); }

private:
    static void SetColor(const ModelObjectPtr& target, bool colorizedColor);

    ModelObjectList _list;
};

}  // namespace atlas

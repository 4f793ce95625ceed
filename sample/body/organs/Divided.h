// An organ of several parts that touch in grooves, as the chambers of the heart or the lobes of the liver.
#pragma once

#include "sculpt/Field.h"

namespace sample {

struct Grooves {
  float blend = 1;                     // how softly the parts melt into one body
  float depth = 0.15f, width = 0.5f;   // of the grooves between them
  std::function<float(Vec)> share{};   // of that depth, where a groove runs out
};

class Divided {
public:
  // `trim` gives the body that the parts make together its last form.
  Divided(const std::vector<Field>& parts, const Grooves& grooves, std::function<Field(const Field&)> trim = {});

  const Field& Whole() const { return _whole; }
  Field Part(size_t part) const;
  // The place in the groove between two parts that is near `p`: where vessels run.
  Vec InGroove(size_t a, size_t b, Vec p) const;

private:
  Field Made(int part) const;

  std::vector<Field> _parts;
  Grooves _grooves;
  bool _isTrimmed;
  Field _whole;
};

// What is left of an organ up to a neighbouring part, where `beyond` grows from 0 on. It goes on a little way below that part, so `deep`, and
// no light falls between them. Where the neighbour ends at once, its border is a clean edge; where it goes on in the same way, there is none.
Field UpTo(const Field& organ, std::function<float(Vec)> beyond, float deep = 0.09f);

// For painters: how far a place on a divided organ is from the nearest groove.
inline float FromGroove(Vec p, const FieldNode& body) { return body.GrainAt(p).across; }

}  // namespace sample

#pragma once
// The publisher's example of a record that has had four layouts: each converter leads from one layout to the next.
#include "foundation/text_tools.hpp"

namespace Bramwen {

struct V1 {
    int a = 0;
};
struct V2 {
    double b = 0;
};
struct V3 {
    std::string s;
};
struct V4 {
    std::string s;
    int blargh = 0;
};

struct V1ToV2Converter {
    V2 Convert(const V1& source) const { return {double(source.a)}; }
};
struct V2ToV3Converter {
    V3 Convert(const V2& source) const { return {ToText(source.b)}; }
};
struct V3ToV4Converter {
    V4 Convert(const V3& source) const { return {source.s, 0}; }
};

struct Converter {
    V4 Convert(const V1& source) const {
        return V3ToV4Converter().Convert(V2ToV3Converter().Convert(V1ToV2Converter().Convert(source)));
    }
};

}

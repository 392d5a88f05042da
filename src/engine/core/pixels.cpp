#include "pixels.hpp"

#include <algorithm>
#include <cmath>

namespace engine {

static Pixels blank(glm::ivec2 size) {
    return {size.x, size.y, std::vector<std::uint8_t>(std::size_t(size.x) * size.y * 4)};
}

Pixels PictureDecoder::DrawSvg(const std::string&, glm::ivec2 size) { return blank(size); }
Pixels PictureDecoder::Decode(const std::string&) { return blank({1, 1}); }

// How much of each old pixel goes into a new one, along one side of the picture.
struct Share {
    int First = 0;
    std::vector<float> Weights = {};
};

static std::vector<Share> shares(int from, int to) {
    std::vector<Share> all(to);
    const float step = float(from) / to, reach = std::max(step, 1.f);
    for (int i = 0; i < to; ++i) {
        const float middle = (i + 0.5f) * step;
        const int last = std::min<int>(from - 1, std::floor(middle + reach / 2 + 0.5f));
        all[i].First = std::max<int>(0, std::floor(middle - reach / 2 - 0.5f));
        float sum = 0;
        for (int old = all[i].First; old <= last; ++old)
            sum += all[i].Weights.emplace_back(
                std::max(0.f, std::min(1.f, (reach + 1) / 2 - std::abs(old + 0.5f - middle))));
        for (float& weight : all[i].Weights) weight /= sum;
    }
    return all;
}

Pixels Resized(const Pixels& picture, glm::ivec2 size) {
    if (size == glm::ivec2(picture.Width, picture.Height)) return picture;
    const std::vector<Share> columns = shares(picture.Width, size.x), rows = shares(picture.Height, size.y);
    Pixels resized = blank(size);
    std::uint8_t* target = resized.Bytes.data();
    for (const Share& row : rows)
        for (const Share& column : columns) {
            float sum[4] = {};  // a colour counts in proportion to its opacity
            for (std::size_t y = 0; y < row.Weights.size(); ++y)
                for (std::size_t x = 0; x < column.Weights.size(); ++x) {
                    const std::uint8_t* pixel =
                        &picture.Bytes[(std::size_t(row.First + y) * picture.Width + column.First + x) * 4];
                    const float weight = row.Weights[y] * column.Weights[x] * pixel[3];
                    for (int i = 0; i < 3; ++i) sum[i] += weight * pixel[i];
                    sum[3] += weight;
                }
            for (int i = 0; i < 3; ++i) *target++ = sum[3] > 0 ? sum[i] / sum[3] + 0.5f : 0;
            *target++ = sum[3] + 0.5f;
        }
    return resized;
}

}

#include "portrait.hpp"

#include <glm/gtc/matrix_transform.hpp>

namespace engine {

using glm::mat4, glm::vec3, glm::vec4;

Bounds Portrait::Arrange(Stage& stage, float widthToHeight) const {
    constexpr float Margin = 1.09f, Distance = 60;
    const vec3 up(0, 1, 0), toEye(0, std::sin(glm::radians(Pitch)), std::cos(glm::radians(Pitch)));
    const mat4 place = glm::rotate(mat4(1), glm::radians(Turn), up) * glm::scale(mat4(1), Set ? Set->Scale : vec3(1));
    const glm::mat3 toCamera = glm::lookAt(toEye, vec3(0), up);
    const ModelLook& look = Shape->Looks[Look];
    const std::vector<mat4> pose = Pose(look, Clip, Seconds);
    Bounds room, seen;
    for (std::size_t i = 0; i < pose.size(); ++i)
        for (const MeshVertex& vertex : look.Parts[i].Vertices) {
            const vec3 at = place * (pose[i] * vec4(vertex.Metres(), 1));
            room.Add(at);
            seen.Add(toCamera * at);
        }
    stage.Props = {{Shape, Look, place, Tint, Clip, -Seconds}};
    if (Set) {
        stage.Eye = Set->Camera;
        stage.LookAt = vec3(0);
        stage.Near = 0.05f;
        stage.ToSun = glm::normalize(Set->Light);
        return room;
    }
    stage.LookAt = (seen.Min + seen.Max) / 2.f * toCamera;
    stage.Eye = stage.LookAt + toEye * Distance;
    stage.Height = std::max({seen.Size().y, seen.Size().x / widthToHeight, 0.01f}) * Margin;
    return room;
}

}

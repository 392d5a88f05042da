#include "stage.hpp"

#include <glm/gtc/matrix_transform.hpp>

namespace engine {

bool Prop::LiesOnGround() const {
    const float height = Shape->Looks[Look].Height * Place[1].y;
    return !Shape->CastsShadow && height < 0.4f && Place[3].y > -0.2f;
}

glm::mat4 Viewpoint::ToPicture(float widthToHeight) const {
    const float up = Height / 2, aside = up * widthToHeight;
    const glm::mat4 lens = Height > 0 ? glm::ortho(-aside, aside, -up, up, Near, Far)
                                      : glm::perspective(glm::radians(FieldOfView), widthToHeight, Near, Far);
    return lens * glm::lookAt(Eye, LookAt, glm::vec3(0, 1, 0));
}

}

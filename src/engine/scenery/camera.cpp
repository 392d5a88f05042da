#include "camera.hpp"

#include <algorithm>
#include <glm/matrix.hpp>
#include <glm/trigonometric.hpp>

#include "engine/core/application.hpp"

namespace engine {

using glm::vec2, glm::vec3, glm::vec4;

namespace {

// The axes of a camera that is never tilted sideways.
struct Axes {
    explicit Axes(const glm::mat4& place) : Eye(place[3]), Ahead(-glm::normalize(vec3(place[2]))) {}

    vec3 Eye, Ahead;
    vec3 Right = glm::normalize(glm::cross(Ahead, vec3(0, 1, 0))), Up = glm::cross(Right, Ahead);
};

}

std::optional<float> Ray::DistanceToLevel(float height) const {
    const float distance = (height - From.y) / Direction.y;
    return std::isfinite(distance) && distance >= 0 ? std::optional(distance) : std::nullopt;
}

void Camera::Construct(const Screen& screen, Interface& interface) {
    _screen = &screen;
    _interface = &interface;
}

void Camera::OnEnabled() {
    scenery()._cameras.push_back(this);
    _interface->World = this;
}

void Camera::OnDisabled() {
    std::erase(scenery()._cameras, this);
    _interface->World = scenery().MainCamera();
}

void Camera::LookAt(const vec3& place) {
    Placement local = Owner().Local();
    const vec3 back = local.Position - vec3(glm::inverse(Owner().Parent()->ToWorld()) * vec4(place, 1));
    local.Turn = glm::degrees(vec3(-std::atan2(back.y, std::hypot(back.x, back.z)), std::atan2(back.x, back.z), 0));
    Owner().Place(local);
}

float Camera::halfHeightAt(float depth) const {
    return Height > 0 ? Height / 2 : depth * std::tan(glm::radians(FieldOfView / 2));
}

Viewpoint Camera::View() const {
    const Axes axes(Owner().ToWorld());
    const Ray axis{axes.Eye, axes.Ahead};
    return {axes.Eye, axis.At(std::clamp(axis.DistanceToLevel().value_or(Far), Near, Far)), FieldOfView, Height, Near,
            Far};
}

Ray Camera::RayThrough(vec2 pixel) const {
    const Axes axes(Owner().ToWorld());
    const vec2 fromMiddle = (2.f * pixel - vec2(_screen->Size)) / float(_screen->Size.y) * halfHeightAt(1);
    const vec3 aside = axes.Right * fromMiddle.x + axes.Up * fromMiddle.y;
    return Height > 0 ? Ray{axes.Eye + aside, axes.Ahead} : Ray{axes.Eye, glm::normalize(axes.Ahead + aside)};
}

std::optional<vec3> Camera::ToScreen(const vec3& place) const {
    const Axes axes(Owner().ToWorld());
    const vec3 offset = place - axes.Eye;
    const float depth = glm::dot(offset, axes.Ahead);
    if (depth <= 0) return {};
    const float pixelsAMetre = _screen->Size.y / (2 * halfHeightAt(depth));
    const vec2 aside(glm::dot(offset, axes.Right), glm::dot(offset, axes.Up));
    return vec3(vec2(_screen->Size) / 2.f + aside * pixelsAMetre, pixelsAMetre);
}

std::vector<Camera::Contact> Camera::ContactsAt(vec2 pixel) const {
    const Ray ray = RayThrough(pixel);
    std::vector<Contact> contacts;
    for (Collider* collider : scenery()._colliders)
        if (const auto distance = collider->DistanceAlong(ray); distance && collider->IsOn())
            contacts.push_back({collider, *distance, ray.At(*distance)});
    std::ranges::stable_sort(contacts, {}, &Contact::Distance);
    return contacts;
}

void Camera::Find(vec2 pixel, std::vector<Hit>& hits) const {
    for (const Contact& contact : ContactsAt(pixel)) hits.push_back({&contact.With->Owner(), contact.With->Layer});
}

void Collider::OnEnabled() { scenery()._colliders.push_back(this); }
void Collider::OnDisabled() { std::erase(scenery()._colliders, this); }

std::optional<float> Collider::DistanceAlong(const Ray& ray) const {
    const glm::mat4 place = Owner().ToWorld();
    if (glm::determinant(place) == 0) return {};  // scaled to nothing
    const glm::mat4 toLocal = glm::inverse(place);
    return meet({toLocal * vec4(ray.From, 1), toLocal * vec4(ray.Direction, 0)});
}

std::optional<float> BoxCollider::meet(const Ray& ray) const {
    const vec3 one = (Centre - Size / 2.f - ray.From) / ray.Direction;
    const vec3 other = (Centre + Size / 2.f - ray.From) / ray.Direction;
    const vec3 in = glm::min(one, other), out = glm::max(one, other);
    const float enters = std::max({0.f, in.x, in.y, in.z});
    return enters <= std::min({out.x, out.y, out.z}) ? std::optional(enters) : std::nullopt;
}

std::optional<float> SphereCollider::meet(const Ray& ray) const {
    const float squaredLength = glm::dot(ray.Direction, ray.Direction);
    const float nearest = glm::dot(Centre - ray.From, ray.Direction) / squaredLength;
    const vec3 miss = ray.At(nearest) - Centre;
    // Half the ray's way through the sphere, in lengths of its direction, squared.
    const float squaredHalf = (Radius * Radius - glm::dot(miss, miss)) / squaredLength;
    if (squaredHalf < 0 || nearest + std::sqrt(squaredHalf) < 0) return {};
    return std::max(nearest - std::sqrt(squaredHalf), 0.f);
}

}

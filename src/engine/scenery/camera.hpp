#pragma once
#include "engine/ui/interface.hpp"
#include "scenery.hpp"

namespace engine {

struct Ray {
    glm::vec3 From{0};
    glm::vec3 Direction{0, 0, -1};

    glm::vec3 At(float distance) const { return From + Direction * distance; }
    std::optional<float> DistanceToLevel(float height = 0) const;  // none if the ray never reaches that height
};

// Shows the world from its node, along that node's -z axis. The interface asks the main camera what is under the
// pointer and where things are on the screen; Scenery::MainCamera tells which one that is.
class Camera : public Scenic, public Sensor {
public:
    float FieldOfView = 40;  // degrees from the lower edge of the screen to the upper one
    float Height = 0;        // metres between these edges for a view without perspective; 0 is one with perspective
    float Near = 1, Far = 400;

    struct Contact {
        Collider* With;
        float Distance;
        glm::vec3 Place;
    };

    void Construct(const Screen& screen, Interface& interface);
    void LookAt(const glm::vec3& place);  // turns its node

    // Pixels count from the lower left corner.
    Ray RayThrough(glm::vec2 pixel) const;
    std::vector<Contact> ContactsAt(glm::vec2 pixel) const;  // nearest first
    void Find(glm::vec2 pixel, std::vector<Hit>& hits) const override;
    std::optional<glm::vec3> ToScreen(const glm::vec3& place) const override;

    Viewpoint View() const;  // LookAt is where the axis of the camera meets the ground

private:
    void OnEnabled() override;
    void OnDisabled() override;
    float halfHeightAt(float depth) const;  // metres

    const Screen* _screen = nullptr;
    Interface* _interface = nullptr;
    DESCRIBE(Camera, (FieldOfView, Height, Near, Far), Scenic)
};

// Makes its node something that the pointer can touch.
class Collider : public Scenic {
public:
    int Layer = 0;

    std::optional<float> DistanceAlong(const Ray& ray) const;

private:
    void OnEnabled() override;
    void OnDisabled() override;
    // Distance in lengths of the ray's direction; none if the ray misses.
    virtual std::optional<float> meet(const Ray& local) const = 0;
    DESCRIBE(Collider, (Layer), Scenic)
};

class BoxCollider : public Collider {
public:
    glm::vec3 Centre{0}, Size{1};

private:
    std::optional<float> meet(const Ray& local) const override;
    DESCRIBE(BoxCollider, (Centre, Size), Collider)
};

class SphereCollider : public Collider {
public:
    glm::vec3 Centre{0};
    float Radius = 0.5f;

private:
    std::optional<float> meet(const Ray& local) const override;
    DESCRIBE(SphereCollider, (Centre, Radius), Collider)
};

// The endless horizontal plane at the height of its node.
class GroundCollider : public Collider {
    std::optional<float> meet(const Ray& local) const override { return local.DistanceToLevel(); }
    DESCRIBE(GroundCollider, (), Collider)
};

}

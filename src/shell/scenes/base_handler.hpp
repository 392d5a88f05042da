#pragma once
#include "engine/node.hpp"
#include "scene_data.hpp"

class MessagingService;
class SceneLoadingService;
struct StartScene;

// Starts the kingdom, and takes the player to where he has left it.
class BaseHandler : public engine::Component {
public:
    void Construct(SceneLoadingService& scenes, const StartScene& start, MessagingService& messages);

private:
    void OnStart() override;

    SceneLoadingService* _scenes = nullptr;
    const StartScene* _start = nullptr;
    MessagingService* _messages = nullptr;
    DESCRIBE(BaseHandler, ())
};

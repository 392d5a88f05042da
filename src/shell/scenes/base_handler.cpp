#include "base_handler.hpp"

#include "foundation/messaging_service.hpp"
#include "scene_loading_service.hpp"
#include "shell/start/entry.hpp"

void BaseHandler::Construct(SceneLoadingService& scenes, const StartScene& start, MessagingService& messages) {
    _scenes = &scenes, _start = &start, _messages = &messages;
}

void BaseHandler::OnStart() {
    _scenes->ChangeScenes(_scenes->CreateLoadingOperations(
        _start->InKingdom.empty() ? engine::Names{"TownView", "GrasSettingTownLayout0"} : _start->InKingdom));
    _messages->Broadcast(GeneralEvents::GameStarted);
}

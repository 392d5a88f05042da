#pragma once
#include "engine/core/node.hpp"
#include "engine/design/describe.hpp"

// Shows one of the panels of the scene "BackendTest" at a time; at first the one for the log-in.
class TestUiController : public engine::Component {
public:
    void ShowLogin() { show(loginPanel); }
    void ShowSaveGame() { show(saveGamePanel); }
    void ShowRanking() { show(rankingPanel); }
    void ShowTime() { show(timePanel); }
    void ShowVersionInfo() { show(versionInfoPanel); }
    void ShowChat() { show(chatPanel); }
    void ShowMatchFinding() { show(matchFindingPanel); }
    void ShowMatchManagement() { show(matchManagementPanel); }
    void ShowAdminPanel() { show(adminPanel); }

private:
    using Panel = engine::Ref<engine::Node>;

    void OnStart() override { ShowLogin(); }
    void show(const Panel& shown) {
        for (const Panel* panel : {&loginPanel, &saveGamePanel, &rankingPanel, &versionInfoPanel, &chatPanel,
                                   &matchFindingPanel, &matchManagementPanel, &timePanel, &adminPanel})
            (*panel)->SetActive(panel == &shown);
    }

    Panel loginPanel, saveGamePanel, rankingPanel, versionInfoPanel, chatPanel, matchFindingPanel, matchManagementPanel,
        timePanel, adminPanel;
    DESCRIBE(TestUiController,
             (loginPanel, saveGamePanel, rankingPanel, versionInfoPanel, chatPanel, matchFindingPanel,
              matchManagementPanel, timePanel, adminPanel, ShowLogin, ShowSaveGame, ShowRanking, ShowTime,
              ShowVersionInfo, ShowChat, ShowMatchFinding, ShowMatchManagement, ShowAdminPanel))
};

/*
 * Runs a small test of awards that depend on click statistics. A click is tracked first and
 * checked afterwards, so the check and the text already count it.
 */
#include "awards.hpp"

#include "backend/time_sync_service.hpp"
#include "foundation/text_tools.hpp"

void Award::Claim() {
    claimed = true;
    engine::LogInfo("Claimed " + ToString());
}

void Awards::Check(Statistics& statistics) const {
    // Nothing remembers earlier checks, so the award for 10 clicks is logged again at click 11.
    for (const auto& award : _awards)
        if (award->IsComplete(statistics)) engine::LogInfo("Award complete : " + award->ToString());
}

void AwardTester::OnStart() {
    awards.AddAward(std::make_unique<Click10TimesAward>());
    awards.AddAward(std::make_unique<Click20TimesAward>());
    show();
}

void AwardTester::Click() {
    statistics->TrackClicks(1);
    awards.Check(*statistics);
    show();
}

void AwardTester::Claim() {
    // Skips claimed awards, so a second claim does not log them again.
    for (const auto& award : awards.All())
        if (award->IsComplete(*statistics) && !award->IsClaimed()) award->Claim();
    show();
}

void AwardTester::show() {
    std::string text;
    for (const auto& award : awards.All()) {
        const char* state = award->IsClaimed() ? " claimed" : award->IsComplete(*statistics) ? " complete" : "";
        // After 15 clicks, the progress is 1.5 for the first award and 0.75 for the second.
        text += Format("{0} {1}{2}\n", award->ToString(), award->Progress(*statistics), state);
    }
    // Removes the last line break. The text must not be empty here, which holds because OnStart
    // adds the awards before it calls this.
    text.pop_back();
    tell(text);
}

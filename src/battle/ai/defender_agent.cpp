#include "defender_agent.hpp"

#include "engine/core/random.hpp"
#include "engine/core/verbose.hpp"
#include "foundation/config/clash_ai_sections.hpp"
#include "foundation/config/unit_creation_data.hpp"

namespace SFL::Clashes {

UtilityService::UtilityService(const AIContext& context, const RiggedAISettings& rigging)
    : _context(context), _rigging(rigging), _isRigged(rigging.IsAIRigged) {
    if (_isRigged) _blockedAtStart = rigging.BlockedLaneIds;
}

UtilityFunction::Weighting UtilityService::draw(float weight, float randomRange) {
    return {weight, _context.Random.Next() * randomRange - randomRange / 2};
}

UtilityFunctions UtilityService::CreateFunctions() {
    const AIBrain& brain = _context.Brain;
    const ClashAIConfigs& numbers = brain.Knowledge.Numbers();
    const auto drawFor = [&](const auto& option) { return draw(option.Weight, option.WeightRange); };
    const LaneRatings openAtStart = brain.Lanes(_blockedAtStart);
    const LaneRatings openNow = _isRigged ? brain.Lanes(*_rigging.BlockedLaneIds) : openAtStart;

    UtilityFunctions options;
    const ClashAIPlayCardUtilityConfig& play = numbers.ClashAIPlayCardUtilityConfig_;
    for (const Card& card : brain.Knowledge.MyPlayerModel.CardHand.GetCards())
        for (const LaneRating* lane : openAtStart)
            options.push_back(std::make_unique<PlayCardUtilityFunction>(
                _context, draw(play.Weight, play.RandomWeightRange), card, *lane));
    options.push_back(
        std::make_unique<PlayNothingUtilityFunction>(_context, drawFor(numbers.ClashAIPlayNothingUtilityConfig_)));
    options.push_back(std::make_unique<ConserveManaUtilityFunction>(
        _context, drawFor(numbers.ConserveManaUtilityConfig), openAtStart));
    options.push_back(
        std::make_unique<UseManaUtilityFunction>(_context, drawFor(numbers.UseManaUtilityConfig), openNow));
    options.push_back(
        std::make_unique<DiscardCardsUtilityFunction>(_context, drawFor(numbers.DiscardCardUtilityConfig)));
    const ClashAIPreserveCardUtilityConfig& preserve = numbers.PreserveCardUtilityConfig;
    // The option to preserve cards gets the whole range of its weight, and not a random part of it.
    const UtilityFunction::Weighting wholeRange = {preserve.Weight, preserve.WeightRange};
    options.push_back(std::make_unique<PreserveCardUtilityFunction>(_context, wholeRange));
    options.push_back(std::make_unique<DrawCardsUtilityFunction>(_context, drawFor(numbers.DrawCardUtilityConfig)));
    return options;
}

UtilityFunctions UtilityService::createRankedFunctions() {
    using Rated = std::pair<float, std::unique_ptr<UtilityFunction>>;
    UtilityFunctions options = CreateFunctions();
    std::vector<Rated> rated;
    for (auto& option : options) {
        const float value = option->CalculateValue();
        rated.emplace_back(value, std::move(option));
    }
    std::ranges::stable_sort(rated, std::greater(), &Rated::first);
    for (std::size_t rank = 0; rank < rated.size(); ++rank) options[rank] = std::move(rated[rank].second);
    return options;
}

std::unique_ptr<IAICommand> UtilityService::CreateBestCommand() {
    if (engine::IsVerbose()) logRanking();
    return createRankedFunctions().front()->CreateCommand();
}

// The ranking draws random numbers. They are drawn again for the decision, so that the log does not change the fight.
void UtilityService::logRanking() {
    const engine::RandomGenerator before = _context.Random;
    std::string lines;
    for (const auto& option : createRankedFunctions())
        lines += (lines.empty() ? "" : "\n") + option->CommandString() + ", ";
    _context.Random = before;
    engine::LogInfo("<color=green>[AI]</color> Decisionmaking: " + lines);
}

DefenderAgent::DefenderAgent(ClashState& state, const PlayerServices& services, const RiggedAISettings& rigging)
    : Timer(services.Config, services.Random),
      Brain(state, services.Config),
      Utilities({Brain, services.Log, services.Random}, rigging),
      _random(services.Random),
      _useTurnSkip(services.Parameters.UseAITurnSkip) {
    Timer.TimerFinished.Add({this, &DefenderAgent::doTurnCommands});
}

void DefenderAgent::Tick(float seconds) {
    if (_chain) _chain->SecondsLeft -= seconds;
    Timer.Tick(seconds);  // a turn that is not skipped replaces the running chain of decisions
    if (_chain && _chain->SecondsLeft <= 0)
        engine::Guard(typeid(DefenderAgent), [&] { performBestCommand(_chain->NextCommand); });
}

void DefenderAgent::doTurnCommands() {
    if (_useTurnSkip && _random.Next() < Brain.Knowledge.Numbers().SkipTurnProbability) return;
    performBestCommand(0);
}

void DefenderAgent::performBestCommand(int index) {
    _chain.reset();
    Brain.CalculateState();
    const std::unique_ptr<IAICommand> command = Utilities.CreateBestCommand();
    IAICommand& best = *command;
    best.Execute();
    if (engine::IsVerbose()) engine::LogInfo("<color=red>[AI]</color> Executing: " + engine::ShortNameOf(typeid(best)));
    const ClashAIConfigs& numbers = Brain.Knowledge.Numbers();
    if (index + 1 < numbers.MaxAICommandsPerTurn && !dynamic_cast<IdleAICommand*>(&best))
        _chain = {index + 1, numbers.SecondsBetweenCommands};
}

}

#include "seeds_check.hpp"

#include "community/chat/chat_service.hpp"
#include "competition/wonder/season_config.hpp"
#include "engine/design/design.hpp"
#include "engine/design/spelling.hpp"
#include "engine/records/files.hpp"
#include "engine/records/record_members.hpp"
#include "foundation/config/config.hpp"
#include "foundation/config/config_check.hpp"
#include "foundation/portraits.hpp"
#include "server/seeds.hpp"
#include "services/coupons/coupon_redeemer.hpp"
#include "shell/texts/localizer.hpp"

using engine::Json;
using engine::Names;
namespace fs = std::filesystem;

namespace {

// The names that the game knows.
struct KnownNames {
    KnownNames(const engine::Design& design, const fs::path& serverFolder) {
        engine::Assets assets;
        for (const auto& portrait : dynamic_cast<PortraitDatabase&>(design.CopyAsset("Portraits", assets)).Portraits)
            Portraits.push_back(portrait.Id);
        Pictures = Portraits;
        for (const auto& file : fs::directory_iterator(serverFolder / "pictures"))
            Pictures.push_back(file.path().filename());
        Rooms = dynamic_cast<PublicChatRooms&>(design.CopyAsset("PublicChatRooms", assets)).rooms;
        const std::set<std::string> texts = design.Known()[typeid(TextId)];
        Texts.assign(texts.begin(), texts.end());
        boost::mp11::mp_for_each<boost::describe::describe_enumerators<CouponGoods>>(
            [&](auto each) { Goods.push_back(each.name); });
    }
    Names Portraits, Pictures, Rooms, Texts, Goods;
};

// Collects the mistakes of one file.
class SeedsFile {
public:
    SeedsFile(fs::path path, Names& mistakes) : _path(std::move(path)), _mistakes(mistakes) {}

    void Tell(const std::string& mistake) const { _mistakes.push_back(_path.string() + ": " + mistake); }
    bool Expect(const std::string& kind, const std::string& name, const Names& known) const {
        if (std::ranges::count(known, name) > 0) return true;
        Tell(engine::DescribeUnknown(kind, name, known));
        return false;
    }
    void ExpectAll(const std::string& kind, const Names& names, const Names& known) const {
        for (const std::string& name : names) Expect(kind, name, known);
    }
    void CheckSpelling(const Json& given, const auto& understood) const {
        for (const std::string& mistake : ::CheckSpelling(given, Json::Parse(engine::ToJson(understood))))
            Tell(mistake);
    }
    void CheckSpelling(const auto& understood) const { CheckSpelling(server::ReadJson(_path), understood); }

private:
    const fs::path _path;
    Names& _mistakes;
};

void checkRivals(const server::LifeSeed& life, const ChatConfig& chat, const KnownNames& known, const SeedsFile& file) {
    file.CheckSpelling(life);
    const auto withEmojis = [&](Names messages) {
        for (const int emoji : chat.emojis) messages.push_back(std::to_string(emoji));
        return messages;
    };
    // The game shows no other messages than the configuration has for the room.
    if (file.Expect("chat room", life.PublicRoom, known.Rooms))
        file.ExpectAll("public message", life.PublicMessages,
                       withEmojis(chat.overrideMessages.ValueOr(life.PublicRoom, chat.messages)));
    file.ExpectAll("private message", life.PrivateMessages, withEmojis(chat.messages));
    for (const auto& [group, portraits] : life.Portraits) file.ExpectAll("portrait", portraits, known.Portraits);
    for (const server::CharacterSeed& person : life.Characters) file.Expect("picture", person.Picture, known.Pictures);
}

// Without a reward that it understands, the game has no season of the wonder.
void checkReward(const Json& reward, const KnownNames& known, const SeedsFile& file) try {
    const auto config = engine::FromJson<WonderSeasonConfig>(engine::ToJson(reward));
    file.CheckSpelling(reward, config);
    for (const WonderGradeConfig& grade : config._grades)
        for (const WonderRewardConfig& entry : grade._rewardsDistribution._wonderRewards)
            for (const std::string& portrait : entry._reward.profileImageRewards)
                if (!portrait.empty()) file.Expect("portrait", portrait, known.Portraits);
} catch (const engine::JsonError& error) {
    file.Tell(std::string("Reward: ") + error.what());
}

void checkPublisher(const server::PublisherSeed& publisher, const KnownNames& known, const SeedsFile& file) {
    file.CheckSpelling(publisher);
    for (const auto& [number, item] : publisher.News.Parts)
        for (const char* member : {"heading", "text"})
            if (const Json* text = item.Find(member); text && !text->Text.starts_with('='))  // "=Hello" is no id
                file.Expect("text", text->Text, known.Texts);
    for (const auto& [code, goods] : publisher.Coupons)
        file.ExpectAll("kind of goods", engine::KeysOf(goods), known.Goods);
}

}

Names CheckSeeds(const engine::Design& design, const fs::path& designFolder) try {
    const server::Seeds seeds(designFolder, {});
    const fs::path folder = designFolder / "server";
    const KnownNames known(design, folder);
    const Config config = Config::FromJson(engine::ReadFile(designFolder / "config/config.json"));
    const Names cards = engine::KeysOf(config.unitLevelDataConfig._unitLevelData);
    Names mistakes;
    const auto fileOf = [&](const char* name) { return SeedsFile(folder / name, mistakes); };

    const SeedsFile leagues = fileOf("leagues.json"), season = fileOf("season.json");
    leagues.CheckSpelling(seeds.Leagues);
    for (const server::LeagueSeed& league : seeds.Leagues.Leagues)
        for (const Names& deck : league.Decks) leagues.ExpectAll("card", deck, cards);
    season.CheckSpelling(seeds.Season);
    checkReward(seeds.Season.Reward, known, season);
    checkRivals(seeds.Life, config.chatConfig, known, fileOf("rivals.json"));
    checkPublisher(seeds.Publisher, known, fileOf("publisher.json"));
    return mistakes;
} catch (const std::exception& error) {
    return {error.what()};
}

#include "community/chat/chat.hpp"

#include <gmock/gmock.h>

#include <thread>

#include "backend/accounts/auth_service.hpp"
#include "backend/test_backend.hpp"
#include "engine/net/socket_io.hpp"
#include "journal.hpp"
#include "program.hpp"

TEST(TheChat, SpeaksWithAStandardServerRenewsItsTokenAndDropsWhatIsNoMessage) {
    const LogCapture log;
    Program server({Program::Python, "tests/community/chat_server.py"});
    TestBackend game([](engine::Container& context) { context.Single<engine::SocketIo>(); });
    game.Server.Replies["GET /user/refreshtoken"] = {{"the disk is full", 500},
                                                     {R"({"success":true,"token":"second-token"})"}};
    Chat chat(game.Get<engine::SocketIo>(), game.Get<AuthService>(), game.Get<ChatConfigBackend>());
    std::string heard;
    chat.OnConnect.Add([&] { heard += "connect "; });
    chat.OnInfo.Add([&](const ChatInfo& info) { heard += std::to_string(info.userCount) + ' '; });
    chat.OnMessage.Add([&](const ChatMessage& message) { heard += message.user.userID + message.message + ' '; });
    const auto await = [&](const std::string& news) {
        for (int frame = 0; frame < 10'000 && !heard.ends_with(news); ++frame) {
            game.Pass(0);
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        }
    };

    const ChatServer config{{"sfl"}, "http://127.0.0.1", std::stoi(server.ReadLine())};
    chat.Connect(config);
    chat.Connect(config);  // stops the first attempt and starts another one
    EXPECT_THROW(chat.Join({"sfl"}), std::logic_error);
    await("connect ");
    ASSERT_TRUE(chat.IsConnected()) << log.Text();
    EXPECT_THROW(chat.Connect(config), std::logic_error);
    chat.Join({"sfl"});
    await("3 ");
    chat.Send({{"player", "$type", ""}, {"sfl"}, "chat.message.4", 1541000000000.5});
    await("cid2 ");

    EXPECT_EQ(heard, "connect 3 bob1 cid2 ");
    EXPECT_EQ(server.ReadLine(), "first-token");
    EXPECT_EQ(server.ReadLine(), "first-token") << "after the renewal has failed";
    EXPECT_EQ(server.ReadLine(), "second-token");
    EXPECT_EQ(server.ReadLine(), R"('{"name":"sfl","#type":"Chat+ChatRoom"}')");
    EXPECT_EQ(server.ReadLine(), R"('{"user":{"userID":"player","userName":"#type","imageURL":""},)"
                                 R"("room":{"name":"sfl"},"message":"chat.message.4","timestamp":1541000000000.5,)"
                                 R"("#type":"Chat+ChatMessage"}')");
}

#include <algorithm>
#include <random>
#include <string>
#include <vector>

#include "LogLines.h"
#include "Rounds.h"
#include "engine/platform/ScriptedHttp.h"
#include "game/net/GameAccountManager.h"
#include "game/net/records/AccountPackets.h"
#include "game/net/records/CachePackets.h"
#include "game/net/records/MailPackets.h"
#include "game/net/records/Vectors.h"
#include "game/online/WebClient.h"
#include "game/ui/GameWindows.h"
#include "game/windows/common/UIWindowDialogCommon.h"

namespace game {
namespace {

struct DamagedAnswers : GameWindows {
    DamagedAnswers() {
        for (const Vector& vector : ReadVectors()) {
            if (!vector.isRequest) answers.push_back(vector.bytes);
        }
        RSLoginPacketBody login{.uid = "secret", .userKey = 7, .sessionId = "secret"};
        login.eventMasters = {{.name = "WAKE", .id = 5, .rewardItem = {10}, .rewardQuantity = {3}}};
        login.banners = {{.name = "secret"}};
        answers.push_back(WritePacket(RSPacketBase{.syncId = "1790000000000"}, WriteBody(login)));
        http.answer = [this](const engine::HttpRequest&) {
            return engine::HttpAnswer{.status = 200, .body = answer};
        };
        GameAccountManager::Instance().SetAccount(77);
        web.SetDomain("https://game.example");
    }

    void Damage() {
        answer = answers[Draw(answers.size())];
        for (std::size_t changes = Draw(4) + 1; changes > 0 && !answer.empty(); --changes) {
            const std::size_t at = Draw(answer.size());
            switch (Draw(4)) {
                case 0: answer[at] = static_cast<char>(random()); break;
                case 1: answer.erase(at, Draw(20)); break;
                case 2: answer.resize(at); break;
                default: answer.insert(at, answer.substr(Draw(answer.size()), Draw(20)));
            }
        }
    }
    std::size_t Draw(std::size_t below) { return random() % below; }

    template <class Answer>
    void Ask() {  // sends a request that is allowed at any time
        web.Send<Answer>(WebAPI::CS_REQUEST_GUEST, PacketBody(), [this](const RSCallBackData& data) {
            ++answeredCount;
            EXPECT_TRUE(data.success ? data.code == 0 : !data.body);
        });
    }

    engine::ScriptedHttp http{runtime};
    WebClient web{runtime};
    std::vector<std::string> answers;
    std::string answer;
    std::mt19937 random{1};
    int answeredCount = 0;
};

TEST_F(DamagedAnswers, AreRefusedWithOneLine) {
    const int rounds = Rounds(10'000);
    for (int round = 0; round < rounds; ++round) {
        Damage();
        const LogLines log;
        switch (round % 3) {
            case 0: Ask<RSCacheDownloadAllPacket>(); break;
            case 1: Ask<RSLoginPacketBody>(); break;
            default: Ask<RSMailListPacketBody>();
        }
        runtime.RunFrame();
        EXPECT_LE(log.lines.size(), 1u);
        for (const std::string& line : log.lines) EXPECT_EQ(line.find("secret"), line.npos) << line;
        if (auto* dialog = manager.FindUIWindow<UIWindowDialogCommon>(true)) dialog->InActive();
    }
    EXPECT_EQ(answeredCount, rounds);
}

}  // namespace
}  // namespace game

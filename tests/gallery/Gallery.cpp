#include "gallery/Gallery.h"

#include <array>

#include "engine/assets/Template.h"
#include "engine/core/DescribeClasses.h"
#include "engine/core/Runtime.h"
#include "engine/widgets/Toggle.h"

namespace {

const engine::DescribedClasses<Gallery> kClasses;

constexpr int kRows = 60;

// A name and a sentence in each language of the game.
constexpr std::array<std::array<const char*, 2>, 14> kTexts{
    {{"Maple", "Stage 143 is waiting for you"},
     {"단풍", "스테이지 143이 기다리고 있어요"},
     {"メープル", "ステージ143が待っています"},
     {"枫叶", "第143关正在等你"},
     {"楓葉", "第143關正在等你"},
     {"Ahornblatt", "Stufe 143 wartet schon auf dich"},
     {"Érable", "Le niveau 143 t'attend déjà"},
     {"Arce", "El nivel 143 te está esperando"},
     {"Acero", "Il livello 143 ti sta aspettando"},
     {"Bordo", "O nível 143 está à tua espera"},
     {"Клён", "Уровень 143 уже ждёт тебя"},
     {"Akçaağaç", "143. seviye seni bekliyor"},
     {"Esdoorn", "Level 143 staat op je te wachten"},
     {"Klon", "Poziom 143 już na ciebie czeka"}}};

}  // namespace

void Gallery::OnCreated() {
    for (int i = 0; i < kRows; ++i) {
        engine::SceneObject& row = i == 0 ? *mRow : engine::CopyObject(*mRow, mRows.Get());
        row.SetName(std::to_string(i));
        const auto& [name, line] = kTexts[static_cast<std::size_t>(i) % kTexts.size()];
        row.FindChild("name")->GetComponent<engine::Label>()->text = name;
        row.FindChild("line")->GetComponent<engine::Label>()->text = line;
    }
}

void Gallery::OnUpdate() {
    const float seconds = engine::ToSeconds(engine::Runtime::Get().clock.RealTime());
    mGauge->SetValue(seconds / 10 - static_cast<float>(static_cast<int>(seconds / 10)));
}

void Gallery::OnClickClose() {
    engine::Runtime::Get().Quit();
}

void Gallery::OnClickLock() {
    mLock.Lock(2);
    Say("Locked for two seconds");
}

void Gallery::OnClickRow(engine::SceneObject* button) {
    Say("Row " + button->Parent()->Name());
}

void Gallery::OnToggle(engine::SceneObject* toggle) {
    Say(toggle->Name() + (toggle->GetComponent<engine::Toggle>()->isOn ? " is on" : " is off"));
}

void Gallery::Say(const std::string& text) {
    mSaid->text = text;
    mToast->SetActive(false);
    mToast->SetActive(true);
}

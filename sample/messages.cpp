// What is said over the radio. Control leads the game, Heron and Swift fly with the player.
#include <algorithm>

#include "sample/dusk.h"
#include "sample/layouts.h"
#include "sample/pictures.h"
#include "sample/sample.h"
#include "sample/scenes.h"
#include "sample/screen_parts.h"
#include "title/game/display/message_tables.h"

namespace sample {
namespace {

enum Importance : int8_t { kChatter = 1, kWarning, kLoss, kStory };

/// A line holds 42 letters, and there are two.
struct Message {
  int32_t cue;
  Importance importance;
  const char *english, *german;
};
constexpr Message kMessages[] = {
    // Every game begins with these.
    {0x53004300, kStory, "Control: The islands are yours.", "Leitstelle: Die Inseln gehören euch."},
    {0x53004301, kStory,
     "{lstick_left}, {lstick_right}, {lstick_up}, {lstick_down} steer. {a} fires.\n"
     "Aim: a ring locks on. {b} sends missiles.",
     "{lstick_left}, {lstick_right}, {lstick_up}, {lstick_down} steuern. {a} feuert.\n"
     "Ein Ring erfasst Ziele. {b}: Raketen."},
    {0x53003200, kStory,
     "{lstick_up} climbs. {right_trigger}: faster, {left_trigger}: brake.\n{x} when SPECIAL is full.",
     "{lstick_up} steigt. {right_trigger}: schneller, {left_trigger}: Bremse.\n{x}, wenn SPECIAL voll ist."},
    {0x53003300, kStory, "Swift: I'm where you can't see me.", "Segler: Ich bin da, wo du nichts siehst."},

    // The archipelago.
    {0x53074301, kStory, "Control: More of them behind the islands.\nStay low.",
     "Leitstelle: Hinter den Inseln sind mehr.\nBleibt unten."},
    {0x53073200, kStory, "Heron: Low is where the trees are.", "Reiher: Unten sind die Bäume."},
    {0x53073300, kStory, "Swift: They all come from one place.\nSomebody sends them.",
     "Segler: Sie kommen alle von einem Ort.\nJemand schickt sie."},

    // The storm.
    {0x53083300, kStory, "Swift: I can't see my own wings in this.", "Segler: Ich sehe meine Flügel nicht mehr."},
    {0x5500321F, kStory, "Heron: Follow their lights, then.", "Reiher: Dann folg ihren Lichtern."},
    {0x53083200, kStory, "Heron: That's no convoy.\nThat's an escort.",
     "Reiher: Das ist kein Konvoi.\nDas ist eine Eskorte."},
    {0x5500322B, kStory, "Heron: The rain stops ahead.", "Reiher: Da vorn hört der Regen auf."},
    {0x55003356, kStory, "Swift: Light ahead. At last.", "Segler: Licht voraus. Endlich."},

    // The canyon.
    {0x530B3300, kStory, "Swift: You first.", "Segler: Nach dir."},
    {0x53093300, kStory, "Swift: Walls left, walls right, and no\nway up.",
     "Segler: Wände links, Wände rechts,\nund oben ist zu."},
    {0x53094300, kStory, "Control: They have put guns on the walls.", "Leitstelle: An den Wänden hängen\nGeschütze."},
    {0x53093200, kStory, "Heron: I mind the rocks more.", "Reiher: Mir sind die Felsen unheimlicher."},
    {0x55014307, kStory, "Control: Half way through.", "Leitstelle: Die Hälfte ist geschafft."},
    {0x53093201, kStory, "Heron: I can see the sky again.", "Reiher: Ich sehe wieder Himmel."},
    {0x53094301, kStory, "Control: Then look up. Something large is\nin it.",
     "Leitstelle: Dann seht hinauf. Da ist etwas\nGroßes."},

    // The fortress.
    {0x53133200, kStory, "Heron: It flies. All of it.", "Reiher: Das fliegt. Alles davon."},
    {0x53133300, kStory, "Swift: So this is where they come from.", "Segler: Hier kommen sie also her."},

    // The courier, who flees from the archipelago.
    {0x53074310, kStory, "Control: That one is a courier.\nStop him before he is out of range.",
     "Leitstelle: Das ist ein Kurier.\nHaltet ihn auf, bevor er weg ist."},
    {0x53073310, kStory, "Swift: He is fast.", "Segler: Der ist schnell."},
    {0x53074311, kStory, "Control: That was quick. Thank you.", "Leitstelle: Das ging schnell. Danke."},
    {0x53074312, kStory, "Control: Courier down.", "Leitstelle: Kurier abgeschossen."},
    {0x53074313, kStory, "Control: He got away.", "Leitstelle: Er ist entkommen."},
    {0x53073311, kWarning, "Swift: He is nearly out of range!", "Segler: Er ist gleich außer Reichweite!"},
    {0x53073210, kWarning, "Heron: You are falling behind.", "Reiher: Du fällst zurück."},

    // The ace, who comes back in the storm.
    {0x53074314, kStory, "Control: One of them has a pilot.", "Leitstelle: In einem sitzt ein Pilot."},
    {0x53073312, kStory, "Swift: And what a pilot.", "Segler: Und was für einen."},
    {0x53073211, kStory, "Heron: Stay behind him.", "Reiher: Bleib hinter ihm."},
    {0x53073313, kChatter, "Swift: You have him. Fire!", "Segler: Du hast ihn. Feuer!"},
    {0x53083312, kStory, "Swift: There he is again.\nHe still burns.", "Segler: Da ist er wieder.\nEr brennt noch."},
    {0x53084314, kStory, "Control: He won't come back.", "Leitstelle: Der kommt nicht wieder."},
    {0x53084315, kStory, "Control: We'll meet him again.", "Leitstelle: Den sehen wir wieder."},

    // The convoy's drones are counted.
    {0x53084310, kStory, "Control: The convoy mustn't get through.\nTen of its drones will do.",
     "Leitstelle: Der Konvoi darf nicht durch.\nZehn seiner Drohnen genügen."},
    {0x53083310, kStory, "Swift: I'll count.", "Segler: Ich zähle mit."},
    {0x53084311, kStory, "Control: There is nothing left of it.", "Leitstelle: Davon ist nichts übrig."},
    {0x53084312, kStory, "Control: The convoy turns back.", "Leitstelle: Der Konvoi kehrt um."},
    {0x53084313, kStory, "Control: Too many got through.", "Leitstelle: Zu viele sind durchgekommen."},
    {0x53083210, kChatter, "Heron: That's a start.", "Reiher: Das ist ein Anfang."},
    {0x53083311, kChatter, "Swift: Not many to go.", "Segler: Es fehlen nicht mehr viele."},

    // The beams in the canyon.
    {0x53094310, kStory, "Control: There are beams ahead.\nDon't touch them.",
     "Leitstelle: Da vorn sind Strahlen.\nNicht berühren."},
    {0x53093310, kStory, "Swift: Wasn't going to.", "Segler: Hatte ich nicht vor."},
    {0x53094311, kStory, "Control: Nobody knows that you are there.", "Leitstelle: Niemand weiß, dass du da bist."},
    {0x53094312, kStory, "Control: You are through.", "Leitstelle: Du bist durch."},
    {0x53094313, kStory, "Control: That was the alarm.", "Leitstelle: Das war der Alarm."},

    // Three escorts of the fortress.
    {0x53154310, kStory, "Control: Three escorts ahead.\nStop them before they reach it.",
     "Leitstelle: Drei Begleiter voraus.\nHaltet sie auf."},
    {0x53153310, kStory, "Swift: One for each of us.", "Segler: Für jeden einen."},
    {0x53153311, kChatter, "Swift: Two left.", "Segler: Noch zwei."},
    {0x53153210, kChatter, "Heron: That leaves one.", "Reiher: Bleibt noch einer."},
    {0x53154313, kWarning, "Control: Hurry!", "Leitstelle: Beeilt euch!"},
    {0x53153312, kStory, "Swift: They drop their boosters and run!",
     "Segler: Sie werfen ihre Booster ab\nund fliehen!"},
    {0x53134315, kWarning, "Control: Ten seconds!", "Leitstelle: Zehn Sekunden!"},
    {0x53154311, kStory, "Control: All three. Well done.", "Leitstelle: Alle drei. Gute Arbeit."},
    {0x53154312, kStory, "Control: Too late. They are home.", "Leitstelle: Zu spät. Sie sind zu Hause."},

    // Transports above the clouds.
    {0x53134310, kStory, "Control: We have taken their transports.\nThe hunters are to shoot them down.",
     "Leitstelle: Wir haben ihre Transporter.\nDie Jäger sollen sie abschießen."},
    {0x53133310, kStory, "Swift: Then we shoot the hunters.", "Segler: Dann schießen wir die Jäger ab."},
    {0x53133210, kStory, "Heron: Be quick. They won't wait long.", "Reiher: Schnell. Sie warten nicht lange."},
    {0x53134311, kStory, "Control: Not one transport is missing.", "Leitstelle: Es fehlt kein Transporter."},
    {0x53133311, kStory, "Swift: Clean work.", "Segler: Saubere Arbeit."},
    {0x53134312, kStory, "Control: The hunters are gone.", "Leitstelle: Die Jäger sind weg."},
    {0x53133312, kStory, "Swift: It could have been worse.", "Segler: Es hätte schlimmer kommen können."},
    {0x53134313, kStory, "Control: Too many hunters are left.", "Leitstelle: Zu viele Jäger sind übrig."},
    {0x53133211, kChatter, "Heron: Half of them.", "Reiher: Die Hälfte."},
    {0x53134314, kWarning, "Control: We are losing transports!", "Leitstelle: Wir verlieren Transporter!"},

    // Guests.
    {0x53074320, kStory, "Control: A transport will cross your way.\nIt's worth more than all the rest.",
     "Leitstelle: Gleich kommt ein Transporter.\nEr ist mehr wert als alle anderen."},
    {0x53073320, kStory, "Swift: There it is!", "Segler: Da ist er!"},
    {0x53074321, kStory, "Control: It never even saw you.", "Leitstelle: Er hat dich nicht gesehen."},
    {0x53074322, kStory, "Control: The transport is down.", "Leitstelle: Transporter abgeschossen."},
    {0x53074323, kStory, "Control: It's gone. A pity.", "Leitstelle: Er ist weg. Schade."},
    {0x53084320, kStory, "Control: Somebody will overtake you.\nNobody has ever hit him.",
     "Leitstelle: Gleich überholt dich einer.\nDen hat noch niemand getroffen."},
    {0x53083220, kStory, "Heron: Behind you. Now!", "Reiher: Hinter dir. Jetzt!"},
    {0x53084321, kStory, "Control: Did you even aim?", "Leitstelle: Hast du überhaupt gezielt?"},
    {0x53084322, kStory, "Control: Now somebody has.", "Leitstelle: Jetzt schon."},
    {0x53084323, kStory, "Control: Still nobody has.", "Leitstelle: Immer noch niemand."},

    // Where enemies appear.
    {0x55003340, kChatter, "Swift: On your left.", "Segler: Links von dir."},
    {0x55003216, kChatter, "Heron: Left, coming in.", "Reiher: Links, sie kommen."},
    {0x55003344, kChatter, "Swift: More on the left.", "Segler: Noch mehr links."},
    {0x55003212, kChatter, "Heron: On your right.", "Reiher: Rechts von dir."},
    {0x5500333D, kChatter, "Swift: Right, and fast.", "Segler: Rechts, und schnell."},
    {0x55003214, kChatter, "Heron: Watch the right side.", "Reiher: Pass rechts auf."},
    {0x5500333F, kChatter, "Swift: More on the right.", "Segler: Noch mehr rechts."},
    {0x55003218, kChatter, "Heron: Straight ahead.", "Reiher: Geradeaus."},
    {0x55003347, kChatter, "Swift: Here they come.", "Segler: Da kommen sie."},
    {0x55013225, kChatter, "Heron: Head on. Don't blink.", "Reiher: Von vorn. Nicht blinzeln."},
    {0x55003349, kChatter, "Swift: In front of you.", "Segler: Vor dir."},

    // What becomes of them.
    {0x5500332F, kChatter, "Swift: That was a good one.", "Segler: Der war gut."},
    {0x55003330, kChatter, "Swift: Leave some for us.", "Segler: Lass uns welche übrig."},
    {0x5501330D, kChatter, "Swift: All clear.", "Segler: Alles frei."},
    {0x5501330E, kChatter, "Swift: That was the last of them.", "Segler: Das war der letzte."},
    {0x5501330F, kChatter, "Swift: Nothing left up here.", "Segler: Hier oben ist nichts mehr."},
    {0x55013310, kChatter, "Swift: Quiet. I don't like it.", "Segler: Ruhig. Gefällt mir nicht."},
    {0x5501320D, kChatter, "Heron: Keep going.", "Reiher: Weiter so."},
    {0x5501430A, kChatter, "Control: Fine shooting.", "Leitstelle: Gut geschossen."},
    {0x5501330C, kChatter, "Swift: Is there anything you miss?", "Segler: Triffst du auch mal nicht?"},

    // Missiles.
    {0x5500320E, kChatter, "Heron: Missile away.", "Reiher: Rakete ist unterwegs."},
    {0x5500320F, kChatter, "Heron: It follows him.", "Reiher: Sie folgt ihm."},
    {0x55003210, kChatter, "Heron: Good lock.", "Reiher: Gut erfasst."},
    {0x55003211, kChatter, "Heron: He won't shake that one off.", "Reiher: Die wird er nicht los."},
    {0x55003334, kChatter, "Swift: Run, little drone.", "Segler: Lauf, kleine Drohne."},
    {0x55003335, kChatter, "Swift: That one is yours.", "Segler: Der gehört dir."},
    {0x55003336, kChatter, "Swift: On its way.", "Segler: Unterwegs."},
    {0x55003337, kChatter, "Swift: Missile, missile.", "Segler: Rakete, Rakete."},
    {0x55003338, kWarning, "Swift: Missiles!", "Segler: Raketen!"},
    {0x55003339, kWarning, "Swift: They fire. Roll!", "Segler: Sie feuern. Rollen!"},
    {0x5500333A, kWarning, "Swift: Incoming!", "Segler: Achtung, Rakete!"},

    // Who flies behind the player, and how to be rid of him.
    {0x5501326B, kWarning, "Heron: One of them is behind you!", "Reiher: Einer ist hinter dir!"},
    {0x55013370, kWarning, "Swift: Look behind you!", "Segler: Sieh hinter dich!"},
    {0x55013262, kWarning, "Heron: A hunter, right on your tail.", "Reiher: Ein Jäger, dicht hinter dir."},
    {0x55013367, kWarning, "Swift: You are being followed.", "Segler: Du wirst verfolgt."},
    {0x55013263, kWarning, "Heron: He is over to your right.", "Reiher: Er ist rechts von dir."},
    {0x55013368, kWarning, "Swift: Your right wing!", "Segler: Dein rechter Flügel!"},
    {0x55013264, kWarning, "Heron: He is over to your left.", "Reiher: Er ist links von dir."},
    {0x55013369, kWarning, "Swift: Your left wing!", "Segler: Dein linker Flügel!"},
    {0x5500330C, kWarning, "Swift: Roll and brake. He can't.", "Segler: Roll und brems. Er kann es nicht."},
    {0x55003317, kWarning, "Swift: Let him fly past you.", "Segler: Lass ihn vorbeifliegen."},
    {0x5500333B, kWarning, "Swift: He is still there.", "Segler: Er ist immer noch da."},
    {0x55003316, kWarning, "Swift: Brake, in a roll!", "Segler: Brems, in einer Rolle!"},
    {0x5501326D, kWarning, "Heron: A ram behind you. Don't brake!", "Reiher: Rammer hinter dir. Nicht bremsen!"},
    {0x55013372, kWarning, "Swift: That's a ram. Full thrust!", "Segler: Das ist ein Rammer. Voller Schub!"},
    {0x5500331E, kWarning, "Swift: Keep your speed up.", "Segler: Bleib schnell."},
    {0x5500331F, kWarning, "Swift: It can't fly for long.", "Segler: Er fliegt nicht lange."},
    {0x55003320, kWarning, "Swift: Don't let it touch you.", "Segler: Er darf dich nicht berühren."},
    {0x5500331D, kWarning, "Swift: It must run dry soon.", "Segler: Er muss bald leer sein."},

    // What happens to the player.
    {0x55004315, kWarning, "Control: Pull up!", "Leitstelle: Hochziehen!"},
    {0x55004316, kWarning, "Control: You are too low.", "Leitstelle: Du bist zu tief."},
    {0x55004317, kWarning, "Control: Mind the ground.", "Leitstelle: Vorsicht, Boden."},
    {0x55004319, kWarning, "Control: That was the ground.", "Leitstelle: Das war der Boden."},
    {0x5500431D, kWarning, "Control: They have your range.", "Leitstelle: Sie treffen dich."},
    {0x5501322E, kWarning, "Heron: Get out of their fire!", "Reiher: Raus aus ihrem Feuer!"},
    {0x5500430F, kWarning, "Control: You are hit.", "Leitstelle: Du bist getroffen."},
    {0x55003208, kWarning, "Heron: You are losing pieces.", "Reiher: Du verlierst Teile."},
    {0x55003305, kWarning, "Swift: That looked bad.", "Segler: Das sah übel aus."},
    {0x55003206, kLoss, "Heron: He is down. Another is coming up.", "Reiher: Er ist unten. Der nächste startet."},
    {0x55003207, kLoss, "Heron: Take the next one.", "Reiher: Nimm den nächsten."},
    {0x55003203, kLoss, "Heron: No!", "Reiher: Nein!"},
    {0x55003204, kLoss, "Heron: Get out of there!", "Reiher: Raus da!"},
    {0x5500430C, kLoss, "Control: We have lost him.", "Leitstelle: Wir haben ihn verloren."},
    {0x55004324, kLoss, "Control: No answer.", "Leitstelle: Keine Antwort."},
};

const Step kRadio{"messages", [](Folder&) {
                    using namespace title;
                    static_assert(std::size(kMessages) <= kMessageCount);
                    std::ranges::fill(messageCues, -1);
                    std::vector<Ptr<const char>> german, english;
                    for (size_t i = 0; i < std::size(kMessages); ++i) {
                      messageCues[i] = kMessages[i].cue;
                      messagePriorities[i] = kMessages[i].importance;
                      german.push_back(AddText(kMessages[i].german));
                      english.push_back(AddText(kMessages[i].english));
                    }
                    messageTexts[0] = AddList(german);
                    messageTexts[1] = AddList(english);
                  }};

const Layouts kWindow{{0x20004, [] {
                         const ScreenParts parts(kScoreBank);
                         constexpr float kX = kScreenWidth / 2, kY = 68;
                         const auto window = [&](const char* name, float height) {
                           Animation panel = Panel(name, {Node("n_msg_lt", kX - 320, kY - height / 2),
                                                          Node("n_msg_rb", kX + 320, kY + height / 2),
                                                          parts.Show(Shape::Shade, kX, kY, 700, height)});
                           panel.opacity = {{0, 0}, {20, 1}, {80, 1}, {83, 0}};  // it closes with its text
                           return panel;
                         };
                         Animations animations = MakeSceneCaptions();
                         animations.push_back(window("window_1", 52));
                         animations.push_back(window("window_2", 88));
                         return Layout{.animations = animations};
                       }}};

}  // namespace
}  // namespace sample

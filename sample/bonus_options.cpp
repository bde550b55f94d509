// The options that awards unlock.
#include "sample/panels.h"
#include "sample/texts.h"

namespace sample {
namespace {

// The anonymous namespace keeps kPanels and kTexts from being named elsewhere, and nothing here
// uses them, so constructing them has to be what hands their entries on. They must stay objects at
// namespace level, although they look unused. The entry pairs number 24 with a function rather
// than with finished animations, so the panel's parts are made only when that function is called.
const Panels kPanels{
    {24, [] {
       // Both text nodes share the height 148, and lie 580 apart, at 340 and 920. Whoever moves
       // one of them up or down has to move the other as well to keep them level.
       return Animations{Node("n_text_lt", 340, 148), Node("n_text_rb", 920, 148), Pane(640, 356, 780, 440), Dimmer()};
     }}};

// Each number has an English and a German text. From 336 on, an option's heading is followed by
// its choices; from 166 on, explanations come in the same order, one for each choice and none for
// headings. So an explanation's number is its choice's less 170 and less the option's place:
// Shield is ninth, and its choice 372 is explained by 372 - 179 = 193. A new choice in the middle
// would shift both runs. After \2 no text may begin with a digit from 0 to 7, which C++ would read
// as part of the escape.
const Texts kTexts{
    {9, {"{OK} Done    {Y} Defaults", "{OK} Fertig    {Y} Standard"}},
    {778, {"\2Set all bonus options back?", "\2Alle Bonusoptionen zurücksetzen?"}},

    {336, {"Credits", "Credits"}},
    {337, {"3", "3"}},
    {338, {"5", "5"}},
    {339, {"7", "7"}},
    {340, {"9", "9"}},
    {341, {"Free play", "Freies Spiel"}},
    {166, {"\2You may continue twice.", "\2Du kannst 2-mal weiterspielen."}},
    {167, {"\2You may continue 4 times.", "\2Du kannst 4-mal weiterspielen."}},
    {168, {"\2You may continue 6 times.", "\2Du kannst 6-mal weiterspielen."}},
    {169, {"\2You may continue 8 times.", "\2Du kannst 8-mal weiterspielen."}},
    {170, {"\2You may continue as often as you like.", "\2Du kannst weiterspielen, so oft du willst."}},

    {342, {"Aircraft", "Flugzeuge"}},
    {343, {"3", "3"}},
    {344, {"5", "5"}},
    {345, {"9", "9"}},
    {346, {"1", "1"}},
    {171, {"\2With 3 aircraft for each credit.", "\2Mit 3 Flugzeugen für jeden Credit."}},
    {172, {"\2With 5 aircraft for each credit.", "\2Mit 5 Flugzeugen für jeden Credit."}},
    {173, {"\2With 9 aircraft for each credit.", "\2Mit 9 Flugzeugen für jeden Credit."}},
    {174, {"\2One hit too many, and it is over.", "\2Ein Treffer zu viel, und es ist vorbei."}},

    {347, {"Marker", "Visier"}},
    {348, {"Normal", "Normal"}},
    {349, {"Large", "Groß"}},
    {350, {"None", "Keins"}},
    {351, {"Everywhere", "Überall"}},
    {175, {"\2The marker finds targets that are near it.", "\2Das Visier findet Ziele in seiner Nähe."}},
    {176, {"\2The marker is always wide open.", "\2Das Visier ist immer weit offen."}},
    {177, {"\2Aim without any help.", "\2Ziele ganz ohne Hilfe."}},
    {178, {"\2Every target on the screen is marked.", "\2Jedes Ziel auf dem Bildschirm wird markiert."}},

    {352, {"Missiles", "Raketen"}},
    {353, {"Normal", "Normal"}},
    {354, {"Limited", "Begrenzt"}},
    {355, {"Endless", "Endlos"}},
    {179, {"\2Missiles come back after a while.", "\2Raketen kommen nach einer Weile wieder."}},
    {180, {"\2Missiles don't come back.", "\2Raketen kommen nicht wieder."}},
    {181, {"\2Missiles never run out.", "\2Raketen gehen nie aus."}},

    {356, {"Firing missiles", "Raketen abfeuern"}},
    {357, {"By hand", "Von Hand"}},
    {358, {"Automatic", "Automatisch"}},
    {182, {"\2You fire the missiles.", "\2Du feuerst die Raketen ab."}},
    {183, {"\2Missiles go at marked targets by themselves.", "\2Raketen fliegen von selbst auf markierte Ziele."}},

    {359, {"Gun", "Kanone"}},
    {360, {"Normal", "Normal"}},
    {361, {"Strong", "Stark"}},
    {362, {"Weak", "Schwach"}},
    {184, {"\2The gun is as strong as usual.", "\2Die Kanone ist so stark wie sonst."}},
    {185, {"\2The gun is strong, and reaches far.", "\2Die Kanone ist stark und reicht weit."}},
    {186, {"\2The gun does little damage.", "\2Die Kanone richtet wenig aus."}},

    {363, {"Firing the gun", "Kanone abfeuern"}},
    {364, {"By hand", "Von Hand"}},
    {365, {"Always", "Immer"}},
    {187, {"\2You fire the gun.", "\2Du feuerst die Kanone ab."}},
    {188, {"\2The gun never stops.", "\2Die Kanone hört nie auf."}},

    {366, {"Special mode", "Spezialmodus"}},
    {367, {"Normal", "Normal"}},
    {368, {"Quick", "Schnell"}},
    {369, {"Slow", "Langsam"}},
    {370, {"Endless", "Endlos"}},
    {189, {"\2Its gauge fills as usual.", "\2Seine Anzeige füllt sich wie sonst."}},
    {190, {"\2Its gauge fills quickly.", "\2Seine Anzeige füllt sich schnell."}},
    {191, {"\2Its gauge hardly fills.", "\2Seine Anzeige füllt sich kaum."}},
    {192, {"\2Its gauge is never used up.", "\2Seine Anzeige wird nie leer."}},

    {371, {"Shield", "Schild"}},
    {372, {"Normal", "Normal"}},
    {373, {"Strong", "Stark"}},
    {374, {"Weak", "Schwach"}},
    {375, {"Invulnerable", "Unverwundbar"}},
    {193, {"\2The shield stands some hits.", "\2Der Schild hält einige Treffer aus."}},
    {194, {"\2The shield stands twice as many hits.", "\2Der Schild hält doppelt so viele Treffer aus."}},
    {195, {"\2The shield stands almost nothing.", "\2Der Schild hält fast nichts aus."}},
    {196, {"\2Hits do no damage.", "\2Treffer richten keinen Schaden an."}},

    {376, {"Enemies", "Gegner"}},
    {377, {"Normal", "Normal"}},
    {378, {"No guns", "Ohne Kanonen"}},
    {379, {"No mines", "Ohne Minen"}},
    {380, {"No missiles", "Ohne Raketen"}},
    {381, {"Peaceful", "Friedlich"}},
    {197, {"\2Enemies use all they have.", "\2Gegner nutzen alles, was sie haben."}},
    {198, {"\2Enemies don't fire their guns.", "\2Gegner feuern keine Kanonen ab."}},
    {199, {"\2Enemies have neither guns nor mines.", "\2Gegner haben weder Kanonen noch Minen."}},
    {200, {"\2Enemies have no guns, mines or missiles.", "\2Gegner haben keine Kanonen, Minen und Raketen."}},
    {201, {"\2Enemies don't fire at all.", "\2Gegner feuern überhaupt nicht."}},

    {382, {"View", "Ansicht"}},
    {383, {"All", "Alles"}},
    {384, {"No trails", "Ohne Spuren"}},
    {385, {"No debris", "Ohne Trümmer"}},
    {386, {"Clear", "Klar"}},
    {387, {"No displays", "Ohne Anzeigen"}},
    {202, {"\2You see all there is.", "\2Du siehst alles, was es gibt."}},
    {203, {"\2Without trails of smoke and fire.", "\2Ohne Spuren von Rauch und Feuer."}},
    {204, {"\2Nothing is left of what you hit.", "\2Von Getroffenem bleibt nichts übrig."}},
    {205, {"\2Without smoke, fire and debris.", "\2Ohne Rauch, Feuer und Trümmer."}},
    {206, {"\2Nothing but you and the sky.", "\2Nur du und der Himmel."}},

    {388, {"Speed", "Tempo"}},
    {389, {"Normal", "Normal"}},
    {390, {"Full speed", "Vollgas"}},
    {391, {"Slow", "Langsam"}},
    {207, {"\2You choose how fast to fly.", "\2Du bestimmst, wie schnell du fliegst."}},
    {208, {"\2You always fly as fast as you can.", "\2Du fliegst immer, so schnell es geht."}},
    {209, {"\2You always fly as slowly as you can.", "\2Du fliegst immer, so langsam es geht."}},

    {392, {"Chains", "Ketten"}},
    {393, {"Normal", "Normal"}},
    {394, {"Long", "Lang"}},
    {395, {"Endless", "Endlos"}},
    {210, {"\2Chains of hits break soon.", "\2Ketten von Treffern reißen bald."}},
    {211, {"\2Chains of hits last longer.", "\2Ketten von Treffern halten länger."}},
    {212, {"\2Chains of hits never break in flight.", "\2Ketten von Treffern reißen im Flug nie."}},

    {396, {"Last stages", "Letzte Abschnitte"}},
    {397, {"Hidden", "Verborgen"}},
    {398, {"Open", "Offen"}},
    {213, {"\2The last stages have to be found.", "\2Die letzten Abschnitte musst du finden."}},
    {214, {"\2The last stages may always be played.", "\2Die letzten Abschnitte sind immer offen."}},
};

}  // namespace
}  // namespace sample

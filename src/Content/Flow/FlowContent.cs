/*
 * Connects the screens around play to the rest of the game. The Fill methods receive a list or a
 * set of slots and add elements that static screen classes build, while Scenes and Samples return
 * entries that are built on demand.
 */
using Pavuro.Foundation;

namespace Pavuro.Content;

sealed class FlowContent : ModuleContent
{
    internal override void FillGame(SceneObject root, List<SceneObject> others) => others.Add(JoiningScreens.Joining());

    internal override void FillScreens(ModeScreens screens) => AdScreens.AddTo(screens);

    internal override void FillPlay(PlayModeScreens screens)
    {
        LobbyScreens.AddTo(screens);
        RoundScreens.AddTo(screens);
        DeathScreens.AddTo(screens);
        PromotionScreens.AddTo(screens);
    }

    /// <summary>
    /// The button's own click action is empty because ShownBy attaches the slideshow and the call
    /// to its creator.
    /// </summary>
    internal override void FillBuilding(EditModeScreens screens) => screens.WorldTools.Add(
        KeyScreens.ShownBy(EditScreens.Button("movement-keys", TM.N_("Controls"), static _ => { }), forBuilding: true), at: 85);

    internal override IEnumerable<TestScene> Scenes => [new("Ads", AdsScene.Build)];

    internal override IEnumerable<Sample> Samples =>
        [.. LobbyScreens.Samples, .. KeyScreens.Samples, .. RoundScreens.Samples,
            .. DeathScreens.Samples, .. PlayScreens.Samples, .. AdScreens.Samples, .. PromotionScreens.Samples];
}

namespace Pavuro.Content;

sealed class FlowContent : AreaContent
{
    internal override void FillGame(SceneObject root, List<SceneObject> others) => others.Add(JoiningScreens.Joining());

    internal override void FillPlay(PlayModeScreens screens)
    {
        LobbyScreens.AddTo(screens);
        RoundScreens.AddTo(screens);
        RoleScreens.AddTo(screens);
        DeathScreens.AddTo(screens);
    }

    internal override IEnumerable<Sample> Samples => [.. LobbyScreens.Samples, .. TouchScreens.Samples, .. RoundScreens.Samples, .. RoleScreens.Samples, .. DeathScreens.Samples, .. PlayScreens.Samples];
}

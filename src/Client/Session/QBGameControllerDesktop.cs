namespace Pavuro.Client.Session;

/// <summary>The root object of the client that is played with keyboard and mouse.</summary>
public sealed partial class QBGameControllerDesktop : QBGameControllerBase
{
    readonly DummyAdManager adManager = new();

    protected override bool IsPlayingInternal() => JoinState == QBJoinState.Playing
        && (GameMode == QBGameMode.Play || (GameMode == QBGameMode.Edit && EditModeUI is { PlayInEditor: true }));

    protected override IAdManager GetAdManager() => adManager;
}

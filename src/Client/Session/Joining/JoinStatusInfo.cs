namespace Pavuro.Client.Session;

/// <summary>
/// Shows the player the progress of joining, and counts each step in the statistics. Removes itself when the player has joined.
/// </summary>
public sealed class JoinStatusInfo : Component
{
    static readonly HashSet<QBEventCodes> createGameSnapshotEvents =
        [QBEventCodes.SetupUserAvatarEdit, QBEventCodes.SetupUserBuildMode, QBEventCodes.SetupUserPlayMode];

    QBConnState prevConnState = QBConnState.Disconnected;
    QBEventCodes prevGameState = QBEventCodes.AddObjectLink;

    protected override void Update()
    {
        if (QBGameControllerBase.GameOrNull is not { } game)
            return;
        if (game.ConnState != prevConnState)
        {
            prevConnState = game.ConnState;
            Post($"{TM._("Connection")}: {LocalizedEnums._(prevConnState)}");
        }
        while (JoinUIUpdater.JoinEventCodes.TryDequeue(out var code))
            Tell(code);
        if (QBGameControllerBase.JoinState != QBJoinState.Playing)
            return;
        Post($"\n\n{QBGameControllerBase.PavuroSettings.VersionString}\n\n");
#if DEBUG
        Post($"\n\n{PavuroSettingsContainer.PackageIdentifier}\n\n");
#endif
        Destroy();
    }

    static void Post(string text) => QBGameControllerBase.PostGameMsg(QBGameMsgType.JoinFlowStatus, text);

    void Tell(QBEventCodes code)
    {
        if (createGameSnapshotEvents.Contains(code))
            StatsWrapper.Count("CreateGameSnapshot", 1);
        if (code == prevGameState)
            return;
        prevGameState = code;
        Post($"{TM._("Game")}: {LocalizedEnums._(code)}");
        StatsWrapper.Count(code.ToString(), 1);
    }
}

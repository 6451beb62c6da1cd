using Pavuro.Client.Avatars;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Spare;

/// <summary>A countdown to the next round. At the end it closes, and a waiting player joins the round.</summary>
public sealed class EnterPlaySessionRoundCountDown : Component
{
    public required Text Text { get; set; }

    protected override void Update()
    {
        var game = QBGameControllerBase.Game;
        Text.Value = TM.GetTextWithValues("Round starts in: {0}", game.NetworkGameStateListener.CountdownInSeconds);
        if (!game.IsRoundRunning)
            return;
        FindAbove<IUIStack>()?.Close(Object);
        QBGameControllerBase.PlayModeUI?.InLobbyState = false;
        if (game.LocalPlayer.IsHidden)
            QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.EnterPlayingState();
    }
}

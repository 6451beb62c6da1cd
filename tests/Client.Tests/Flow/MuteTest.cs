/*
 * Switches the sound off and on through the menu, leaving the game after each change, and checks
 * that the next game starts with the state chosen last. OpenMenu joins a game and returns the
 * toggle.
 */
using Pavuro.Client.Cameras;
using Pavuro.Client.Flow;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Engine;

namespace Pavuro.Client.Tests.Flow;

public sealed class MuteTest
{
    [Fact]
    public void SoundButton_PlayerReturns_KeepsState()
    {
        using var run = new RunningGame();
        foreach (bool isMuted in (bool[])[true, false])
        {
            var toggle = OpenMenu();
            // ToggleState is true while the sound is muted. The first pass starts with (false,
            // false) and mutes; the second must find (true, true) in a new game.
            Assert.Equal((!isMuted, !isMuted), (toggle.ToggleState, MainCameraManager.Mute));
            toggle.Toggle();
            Assert.Equal(isMuted, MainCameraManager.Mute);
            run.Leave();
        }
        Assert.Equal((false, false), (OpenMenu().ToggleState, MainCameraManager.Mute));
        Assert.Empty(run.TakeErrors());

        ToggleStatHandlerBase OpenMenu()
        {
            run.Join();
            run.Until(static () => QBGameControllerBase.PlayModeUI is not null && QBGameControllerBase.IsInitialized);
            // The menu only opens after the lobby.
            foreach (bool isInLobby in (bool[])[false, true])
            {
                QBGameControllerBase.PlayModeUI!.InLobbyState = isInLobby;
                run.Frames(5);
            }
            return Scenes.FindFirst<MuteToggleExecute>()!.Get<ToggleStatHandlerBase>()!;
        }
    }
}

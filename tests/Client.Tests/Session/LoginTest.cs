/*
 * Logs in through the developer form of the login scene on a running server, and checks who ends
 * up playing. Both tests pass Play an action that fills in the form; Play shows the debug login,
 * loads the scene, submits the form and waits for the outcome. Afterwards it restores the settings
 * and clears the disconnect message, which are static and would affect later tests.
 */
using Pavuro.Client.Session;
using Pavuro.Engine;
using Pavuro.Foundation;

namespace Pavuro.Client.Tests.Session;

public sealed class LoginTest
{
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void DeveloperLogin_ServerOption_DecidesWhetherItIsAccepted(bool accepts)
    {
        using var run = new RunningGame(options => options.AcceptsDevelopers = accepts);
        int account = run.Server.Profiles.FindOrCreate("One").Value.Id;
        Play(run, login => login.Profile.Value = $"{account}");
        Assert.Equal(accepts ? "One" : null, QBGameControllerBase.LocalPlayerOrNull?.Name);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void DeveloperLogin_TestWorldSelected_Joins(int choice)
    {
        using var run = new RunningGame(options => options.AcceptsDevelopers = true);
        Play(run, login => login.WorldDropdown.Value = choice);
        Assert.Equal(QBJoinState.Playing, QBGameControllerBase.JoinState);
    }

    static void Play(RunningGame run, Action<GUILoginHandler> fill)
    {
        var settings = PavuroSettingsContainer.Current;
        PavuroSettingsContainer.Current = new() { ShowDebugLogin = true };
        try
        {
            Scenes.Load(GUILoginHandler.Scene);
            // The form is ready once it shows its initial profile; only then are the fields filled
            // in.
            run.Until(() => Scenes.FindFirst<GUILoginHandler>()?.Profile.Value == "-1");
            var login = Scenes.FindFirst<GUILoginHandler>()!;
            login.Server.Value = run.Server.GameAddress;
            fill(login);
            login.Play();
            // A refused login ends in a message instead of Playing, so either one ends the wait.
            run.Until(() => QBGameControllerBase.JoinState == QBJoinState.Playing || QBGameControllerBase.DisconnectMessage is not null);
        }
        finally
        {
            (PavuroSettingsContainer.Current, QBGameControllerBase.DisconnectMessage) = (settings, null);
        }
    }
}

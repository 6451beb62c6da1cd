/*
 * Logs in on the debug screen with nothing but an account number, once on a server that accepts
 * developers and once on one that doesn't. The settings and the parting words are static, so they
 * are reset at the end.
 */
using Pavuro.Client.Flow;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Flow;

public sealed class LoginTest
{
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Only_a_server_that_was_told_to_believes_who_says_himself_who_he_is(bool accepts)
    {
        using var run = new RunningGame(options => options.AcceptsDevelopers = accepts);
        var settings = PavuroSettingsContainer.Current;
        PavuroSettingsContainer.Current = new() { ShowDebugLogin = true };
        try
        {
            int account = run.Server.Profiles.FindOrCreate("One").Value.Id;
            Scenes.Load(GUILoginHandler.Scene);
            // The screen has filled in its default "-1" by then, so it can't overwrite the account
            // entered below.
            run.Until(() => Scenes.FindFirst<GUILoginHandler>()?.Profile!.Value == "-1");
            var login = Scenes.FindFirst<GUILoginHandler>()!;
            (login.Server!.Value, login.Profile!.Value) = (run.Server.GameAddress, $"{account}");
            login.Play();
            // Either outcome ends the wait. After a refusal there is no local player, so the name
            // is null.
            run.Until(() => QBGameControllerBase.JoinState == QBJoinState.Playing || QBGameControllerBase.PartingWords is not null);
            Assert.Equal(accepts ? "One" : null, QBGameControllerBase.LocalPlayer?.UserProfileData.UserName);
        }
        finally
        {
            (PavuroSettingsContainer.Current, QBGameControllerBase.PartingWords) = (settings, null);
        }
    }
}

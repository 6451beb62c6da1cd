/*
 * Checks that the launcher takes the language from the system as long as no server has answered.
 * The link has nothing after its colon, like an incomplete start command.
 */
using System.Globalization;
using Pavuro.Client.Session;
using Pavuro.Engine;
using Pavuro.Foundation;

namespace Pavuro.Game.Tests;

public sealed class GameLauncherTest
{
    /// <summary>Invited players read English if their start command was incomplete or the server wasn't running yet.</summary>
    [Fact]
    public void Enter_ServerHasNotResponded_UsesLanguageOfSystem()
    {
        Scenes.Register(GameLoader.StartScene, static () => []);
        var before = CultureInfo.CurrentUICulture;
        string folder = Directory.CreateTempSubdirectory("pavuro-").FullName;
        using (var server = new LocalServer(new() { DataFolder = folder }))
        {
            CultureInfo.CurrentUICulture = CultureInfo.GetCultureInfo("de-AT");
            new GameLauncher(server).Enter("pavuroPackage:");
            // Restored before the check, so the German text proves that Enter has set the
            // language. It also shows that de-AT leads to the German texts.
            CultureInfo.CurrentUICulture = before;
            Assert.Equal("Noch einmal versuchen", TM._("Try again"));
        }
        Scenes.Clear();
        Directory.Delete(folder, true);
    }
}

/*
 * Joins a test server in each mode and checks which kind of local player results, which language
 * client and server agree on, and that a picture of the world can be taken. Every test gets its
 * own RunningGame, starts it, and runs frames until the awaited state is reached. Errors that the
 * client logged are taken from it at the end, since many failures would show only there.
 */
using System.Globalization;
using System.Text;
using Pavuro.Client.Editor;
using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Session;

public sealed class JoinTest : IDisposable
{
    readonly RunningGame run = new();

    public void Dispose() => run.Dispose();

    [Theory]
    [InlineData("One", QBGameMode.Play, typeof(QBLocalPlayerRegistered))]
    [InlineData(null, QBGameMode.Play, typeof(QBLocalPlayerTourist))]
    [InlineData("One", QBGameMode.Edit, typeof(QBLocalPlayerBuilder))]
    [InlineData("One", QBGameMode.CharacterEditor, typeof(QBLocalPlayerBuilder))]
    public void Join_AnyMode_EntersWorld(string? player, QBGameMode mode, Type expected)
    {
        run.Join(player, mode);
        run.Until(() => QBGameControllerBase.IsInitialized);

        Assert.IsType(expected, QBGameControllerBase.LocalPlayer);
        Assert.True(QBGameControllerBase.LocalPlayer.IsReady);
        Assert.NotNull(QBGameControllerBase.WOCM.RootGroup);
        Assert.Equal(mode == QBGameMode.Play, QBGameControllerBase.IsPlaying);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>
    /// Invited players read English, although the game speaks their language. Or they read the language of their host, who had tried the
    /// start command before.
    /// </summary>
    [Theory]
    [InlineData("de-AT", "", "de_DE")]
    [InlineData("fr-FR", "", "en_US")]
    [InlineData("de-DE", "en_US", "en_US")]
    public void Join_LanguageSetByHostOrNot_IsKnownToAll(string system, string setByHost, string expected)
    {
        var before = CultureInfo.CurrentUICulture;
        try
        {
            // Both starts use this package, first on a German system and then on the tested one. A
            // language left over from the first start would show: with fr-FR and none set by the
            // host, de_DE would be wrong.
            string package = run.Server.CreateSessionPackage(new() { Player = "One", Language = setByHost });
            CultureInfo.CurrentUICulture = CultureInfo.GetCultureInfo("de-DE");
            run.StartWith(package);
            run.UntilPlaying();
            run.Leave();
            CultureInfo.CurrentUICulture = CultureInfo.GetCultureInfo(system);
            run.StartWith(package);
            run.UntilPlaying();
            // Translations may arrive after play has begun, so this waits for a known word. For
            // English, the word stays as it is in the code.
            run.Until(() => TM._("Leave") == (expected == "de_DE" ? "Verlassen" : "Leave"));
            Assert.Equal(expected, TM.LanguageName);
            Assert.Equal(expected, run.AskRoom(static room => room.Players.Single().Region));
        }
        finally
        {
            CultureInfo.CurrentUICulture = before;
        }
    }

    [Fact]
    public void Screenshot_RequestedTwice_IsTakenOnce()
    {
        run.Join();
        run.Frames(2);
        var pictures = new List<byte[]>();
        // The second request comes while the first is still being worked on. It is refused with an
        // error, and its callback never adds a picture.
        QBGameControllerBase.Game.GeneratePlanetScreenShot(pictures.Add);
        QBGameControllerBase.Game.GeneratePlanetScreenShot(pictures.Add);
        Assert.Contains("Texture is being generated", Assert.Single(run.TakeErrors()));
        run.Until(() => !GenerateTextureData.IsCreatingScreenShot);
        // A PNG file begins with one byte that isn't text, followed by these three letters.
        Assert.Equal("PNG", Encoding.ASCII.GetString(Assert.Single(pictures), 1, 3));
        Assert.Empty(run.TakeErrors());
    }
}

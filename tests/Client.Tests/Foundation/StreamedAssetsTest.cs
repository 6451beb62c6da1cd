/*
 * Exercises streamed assets by having components request files from a MoodyServer and running
 * frames until a callback or a log line shows the outcome. The constructor fills the server's
 * "ok/" folder with plain PNGs and zip archives. Requests are held back until a test calls
 * Urls.Init with that folder. The last two tests use a RunningGame instead: one waits for its
 * language and sounds, the other sends WebRequests directly and has a temporary folder as the
 * host's files.
 */
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Content;
using Pavuro.Engine;
using Pavuro.Engine.Tests;
using Pavuro.Foundation;
using Pavuro.Server;

namespace Pavuro.Client.Tests.Foundation;

public sealed class StreamedAssetsTest : FoundationFixture
{
    readonly MoodyServer server = new();

    public StreamedAssetsTest()
    {
        QBGameControllerBase.JoinState = QBJoinState.Playing;
        server.Files["ok/AssetBundles/small"] = new Texture(4, 4).EncodePng();
        server.Files["ok/AssetBundles/large"] = new Texture(8, 8).EncodePng();
        // The two textures differ in width, so the width of the received sprite tells which entry
        // was taken: 4 for "a.png", 8 for "b.png".
        server.Files["ok/AssetBundles/three"] = Archive.Zip(("a.png", new Texture(4, 4).EncodePng()),
            ("b.png", new Texture(8, 8).EncodePng()), ("note.txt", "hello"u8.ToArray()));
        server.Files["ok/AssetBundles/text"] = Archive.Zip(("note.txt", "hello"u8.ToArray()));
    }

    public override void Dispose()
    {
        server.Dispose();
        base.Dispose();
    }

    /// <summary>
    /// Url is set in the initializer, before Add attaches the component, so the component already
    /// has its address when the scene first handles it.
    /// </summary>
    static T Make<T>(string url) where T : StreamingAsset, new() => SceneObject.Create(url).Add(new T { Url = url });

    [Fact]
    public void StreamedTexture_SeveralUsers_IsDownloadedOnce()
    {
        Sprite? received = null, shown = null, larger = null;
        Make<StreamedSpriteToCallback>("small").onAssetSet = sprite => received = sprite;
        Make<StreamedSpriteToCallback>("small").onAssetSet = sprite => shown = sprite;
        Make<StreamedSpriteToCallback>("large").onAssetSet = sprite => larger = sprite;
        // Shares its address with two live components but is destroyed before the download, so the
        // file arrives and this callback still must not run.
        var gone = Make<StreamedSpriteToCallback>("small");
        gone.onAssetSet = _ => Assert.Fail("It is gone.");
        Make<StreamedSpriteToCallback>("");
        // Without an address the frame sends nothing. The single error comes from the component
        // whose Url is empty.
        Loop.Frame(0.01f);
        Assert.Empty(server.Asked);
        Assert.Equal("StreamedAsset is missing a reference.", Assert.Single(Errors));

        Urls.Init(server.Address, server.Address + "ok/");
        gone.Destroy();
        Until(() => received != null && shown != null && larger != null);
        Assert.Same(received, shown);
        // Two requests served three callbacks, since both users of "small" got the same sprite
        // object.
        Assert.Equal((4, 8, 2), (received!.Texture.Width, larger!.Texture.Width, server.Asked.Count));
    }

    [Theory]
    [InlineData("three", true, "multiple objects")]
    [InlineData("text", false, "incompatible type")]
    [InlineData("nothing", false, "isn't a bundle")]
    public void Bundle_SeveralAssets_UsesTheFirstOfMatchingType(string bundle, bool isFound, string told)
    {
        Urls.Init(server.Address, server.Address + "ok/");
        var asset = Make<StreamedSpriteToCallback>(bundle);
        // If the response isn't a bundle, the request is repeated.
        Until(() =>
        {
            Advance(40);
            return Lines.Any(line => line.Text.Contains(told));
        });
        // For "three" a width of 4 proves that the first texture won over the later, larger one.
        // The other two bundles yield no sprite, so null is expected.
        Assert.Equal(isFound ? 4 : null, asset.Asset.OrNull()?.Texture.Width);
    }

    /// <summary>
    /// Lower case applies from the last slash on: "Files" and "Sounds" keep their capitals, and an
    /// address without a slash is lowered as a whole.
    /// </summary>
    [Theory]
    [InlineData("http://Files/AssetBundles/Sounds/Big-Noise", "http://Files/AssetBundles/Sounds/big-noise")]
    [InlineData("Noise", "noise")]
    public void AssetAddress_MixedCase_HasLowerCaseFileName(string stored, string expected) =>
        Assert.Equal(expected, StreamingAsset.DBUrlToServerUrl(stored));

    [Fact]
    public void GameServer_StreamedFiles_IncludeGermanTextsAndAllSounds()
    {
        // Takes the time for requests from the system clock, so waits pass by themselves while the
        // game runs.
        AsyncWWWManager.Clock = TimeProvider.System;
        using var run = new RunningGame();
        run.StartWith(run.Server.CreateSessionPackage(new() { Language = "de_DE" }));
        run.UntilPlaying();
        run.Until(() => TM._("Welcome!") == "Willkommen!");
        var sounds = SoundTemplates.Streamed().URLS.Select(sound => Make<Sound>(sound.Url)).ToList();
        // A clip counts only when its length exceeds 1, so an empty one doesn't end the wait.
        run.Until(() => sounds.All(sound => sound.Asset.OrNull() is { Length: > 1 }));
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Friends of a host at home used to wait for minutes until all had downloaded the same sounds.</summary>
    [Fact]
    public void GameServer_ClientHasSameFile_SendsOnlyFilesOfHost()
    {
        // The host's folder holds nothing but a German text, so the sound and the badge requested
        // below have to come from the included files.
        string folder = Directory.CreateTempSubdirectory("pavuro-files-").FullName;
        Directory.CreateDirectory(folder + "/Languages");
        File.WriteAllText(folder + "/Languages/de_DE.txt", "from the host");
        // This delegate is static. The finally block replaces it with one that finds nothing, or
        // later tests would be answered from included files too.
        WebRequest.FindIncluded = IncludedFiles.Find;
        try
        {
            using var run = new RunningGame(options => options.StreamedFiles = folder);
            string files = run.Server.WebAddress + "files/";
            var sound = Finish(WebRequest.GetBundle(files + "AssetBundles/AmbientAudio/Nature/pvo_amb_forest?version=1", 1));
            Assert.True(Assert.Single(sound.Bundle!.LoadAll<AudioClip>()).Length > 1);
            var badge = Finish(WebRequest.GetTexture(files + "Badges/level-3.png?version=1"));
            Assert.True(badge.Texture!.Width > 1);
            // A response sent by the server would carry Content-Length; its absence shows that the
            // client used its own copy.
            Assert.All([sound, badge], request => Assert.DoesNotContain("Content-Length", request.ResponseHeaders.Keys));
            Assert.Equal("from the host", Finish(WebRequest.Get(files + "Languages/de_DE.txt")).Text);
            Assert.StartsWith("404", Finish(WebRequest.Get(files + "Badges/none.png")).Error);
        }
        finally
        {
            WebRequest.FindIncluded = _ => null;
            Directory.Delete(folder, true);
        }

        static WebRequest Finish(WebRequest request)
        {
            request.Send();
            // Blocks for at most ten seconds without running frames, so a request that never ends
            // fails the test instead of hanging it.
            Assert.True(SpinWait.SpinUntil(() => request.IsDone, 10_000));
            return request;
        }
    }

    sealed class Sound : StreamedAssetToCallback<AudioClip>;
}

using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Content;
using Pavuro.Engine;
using Pavuro.Engine.Tests;
using Pavuro.Foundation;

namespace Pavuro.Client.Tests.Foundation;

public sealed class StreamedAssetsTest : FoundationFixture
{
    readonly MoodyServer server = new();

    public StreamedAssetsTest()
    {
        QBGameControllerBase.JoinState = QBJoinState.Playing;
        server.Files["ok/AssetBundles/small"] = new Texture(4, 4).EncodePng();
        server.Files["ok/AssetBundles/large"] = new Texture(8, 8).EncodePng();
        server.Files["ok/AssetBundles/three"] = Archive.Zip(("a.png", new Texture(4, 4).EncodePng()),
            ("b.png", new Texture(8, 8).EncodePng()), ("note.txt", "hello"u8.ToArray()));
        server.Files["ok/AssetBundles/text"] = Archive.Zip(("note.txt", "hello"u8.ToArray()));
    }

    public override void Dispose()
    {
        server.Dispose();
        base.Dispose();
    }

    static T Make<T>(string url) where T : StreamingAsset, new() => SceneObject.Create(url).Add(new T { Url = url });

    [Fact]
    public void StreamedTexture_SeveralUsers_IsDownloadedOnce()
    {
        Sprite? received = null, shown = null, larger = null;
        Make<StreamedSpriteToCallback>("small").onAssetSet = sprite => received = sprite;
        Make<StreamedSpriteToCallback>("small").onAssetSet = sprite => shown = sprite;
        Make<StreamedSpriteToCallback>("large").onAssetSet = sprite => larger = sprite;
        var gone = Make<StreamedSpriteToCallback>("small");
        gone.onAssetSet = _ => Assert.Fail("It is gone.");
        Make<StreamedSpriteToCallback>("");
        Loop.Frame(0.01f);
        Assert.Empty(server.Asked);
        Assert.Equal("StreamedAsset is missing a reference.", Assert.Single(Errors));

        Urls.Init(server.Address, server.Address + "ok/");
        gone.Destroy();
        Until(() => received != null && shown != null && larger != null);
        Assert.Same(received, shown);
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
        Assert.Equal(isFound ? 4 : null, asset.Asset.OrNull()?.Texture.Width);
    }

    [Theory]
    [InlineData("http://Files/AssetBundles/Sounds/Big-Noise", "http://Files/AssetBundles/Sounds/big-noise")]
    [InlineData("Noise", "noise")]
    public void AssetAddress_MixedCase_HasLowerCaseFileName(string stored, string expected) =>
        Assert.Equal(expected, StreamingAsset.DBUrlToServerUrl(stored));

    [Fact]
    public void GameServer_StreamedFiles_IncludeGermanTextsAndAllSounds()
    {
        AsyncWWWManager.Clock = TimeProvider.System;
        using var run = new RunningGame();
        run.StartWith(run.Server.CreateSessionPackage(new() { Language = "de_DE" }));
        run.UntilPlaying();
        run.Until(() => TM._("Welcome!") == "Willkommen!");
        var sounds = SoundTemplates.Streamed().URLS.Select(sound => Make<Sound>(sound.Url)).ToList();
        run.Until(() => sounds.All(sound => sound.Asset.OrNull() is { Length: > 1 }));
        Assert.Empty(run.TakeErrors());
    }

    sealed class Sound : StreamedAssetToCallback<AudioClip>;
}

/*
 * Downloads pictures from a local test server and checks that they reach their targets, that
 * outdated answers are dropped and that textures are released. The constructor stores pictures of
 * different sizes on the server, so a texture's width tells which file arrived. Urls.Init selects
 * the folder that requests go to, and Until runs until the awaited answer has been handled. Each
 * test sets its address before it starts a download.
 */
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Foundation;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Spare;

namespace Pavuro.Client.Tests.Spare;

public sealed class StreamedPicturesTest : FoundationFixture
{
    readonly MoodyServer server = new();
    readonly List<string> answers = [];

    public StreamedPicturesTest()
    {
        QBGameControllerBase.JoinState = QBJoinState.Playing;
        // Bundles are looked up below AssetBundles in the current folder, so the Url "small" leads
        // here, while plain files such as picture.png lie directly in it.
        server.Files["ok/AssetBundles/small"] = new Texture(4, 4).EncodePng();
        server.Files["ok/AssetBundles/large"] = new Texture(8, 8).EncodePng();
        server.Files["ok/picture.png"] = new Texture(5, 5).EncodePng();
    }

    public override void Dispose()
    {
        server.Dispose();
        base.Dispose();
    }

    [Fact]
    public void StreamedAssets_Downloaded_AreSetOnTargets()
    {
        Urls.Init(server.Address, server.Address + "ok/");
        var image = SceneObject.Create("Image").Add<Image>();
        image.Object.Add(new StreamedSpriteToImage { Url = "small" });
        var flare = SceneObject.Create("Sun").Add<LensFlare>();
        flare.Object.Add(new StreamedFlareToLensFlare { Url = "large" });
        Until(() => image.Sprite != null && flare.Flare != null);
        Assert.Equal((4, 8), (image.Sprite!.Texture.Width, flare.Flare!.Texture.Width));
    }

    /// <summary>Lists reuse their entries, so responses to earlier requests must not appear there.</summary>
    [Fact]
    public void StreamedSprite_SeveralRequests_ShowsOnlyLast()
    {
        // The same picture under a folder whose answers the server holds back until LateAnswers is
        // set.
        server.Files["late/AssetBundles/small"] = server.Files["ok/AssetBundles/small"];
        var image = SceneObject.Create("Image").Add<Image>();
        var streamed = image.Object.Add<StreamedSpriteToImageManual>();
        int told = 0;
        Urls.Init(server.Address, server.Address + "late/");
        streamed.Download("small", () => Assert.Fail("Nobody waits for it any more."));
        // The first request must have reached the server before the address changes, otherwise
        // nothing outdated would be under way.
        Until(() => server.Asked.Count == 1);
        Urls.Init(server.Address, server.Address + "ok/");
        streamed.Download("large", () => told++);
        Until(() => told == 1);
        bool isAnswered = false;
        // This request for the same held-back address signals when its answer has come through.
        // Without it, the check below could run before the late picture had a chance to replace
        // the large one.
        AsyncWWWManager.WWWRequest(new CachedAssetBundleRequest(server.Address + "late/AssetBundles/small", _ => isAnswered = true,
            WWWRequestPriority.ExecuteWhileSyncronizing));
        server.LateAnswers.Set();
        Until(() => isAnswered);
        // Width 8 is the large picture, and the count of 1 shows that its callback ran just once.
        Assert.Equal((8, 1), (image.Sprite!.Texture.Width, told));
    }

    [Fact]
    public void StreamedImageFile_ScreenCloses_IsReleased()
    {
        Urls.Init(server.Address, server.Address + "ok/");
        var image = SceneObject.Create("Image").Add<RawImage>();
        var streamed = image.Object.Add<StreamPngToSprite>();
        bool isDone = false;
        streamed.OnDownloadFinish = () => isDone = true;
        streamed.StartDownloading("broken/picture");
        // Replaces the download started just before, so the finished texture is the one that is 5
        // wide.
        streamed.StartDownloading("picture.png");
        Until(() => isDone);
        // Kept in a variable because the image is destroyed before the texture is checked.
        var texture = image.Texture!;
        Assert.Equal((5, false), (texture.Width, streamed.CurrentlyDownloading));
        image.Object.Destroy();
        Loop.Frame(0.01f);
        Assert.True(texture.IsDestroyed);
    }

    [Fact]
    public void PreparedRequest_Fails_IsNotRetried()
    {
        AsyncWWWManager.WWWRequest(new CustomPostRequest(WebRequest.Get(server.Address + "broken"),
            request => answers.Add(request.Error), WWWRequestPriority.ExecuteIgnoreAllConstraints));
        Until(() => answers.Count == 1);
        // Every attempt would add an entry to Asked, so a single entry after the error was
        // reported means no second try.
        Assert.Single(server.Asked);
    }
}

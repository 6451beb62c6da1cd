/*
 * Checks that addresses depending on the server throw until Urls.Init has set them, while
 * InitialData is then just a relative path. The addresses are static, so the test calls
 * SessionState.End before and after to clear them.
 */
using Pavuro.Foundation;

namespace Pavuro.Client.Tests.Foundation;

public sealed class UrlsTest
{
    [Fact]
    public void Urls_BeforeAndAfterJoining_ThrowOrReturnAddress()
    {
        SessionState.End();
        Assert.Equal("xp_level/init_data/?profile_id=", Urls.InitialData);
        Assert.Equal("Url not set", Assert.Throws<InvalidOperationException>(() => Urls.Level).Message);
        Assert.Throws<InvalidOperationException>(() => Urls.StreamingAssets);
        Assert.False(Urls.StreamingAssetUrlReady);

        string told = "";
        // Reads the address inside the callback, which would throw if subscribers were called
        // before it is set. Appending reveals a second call.
        Action wait = () => told += Urls.StreamingAssets;
        Urls.onStreamingAssetsUrlAvailable += wait;
        Urls.Init("http://localhost/api/", "http://localhost/assets/");
        Urls.onStreamingAssetsUrlAvailable -= wait;
        Assert.Equal("http://localhost/assets/", told);
        Assert.Equal("http://localhost/api/xp_level/level/?profile_id=", Urls.Level);
        Assert.Equal("http://localhost/api/xp_level/xp_limits_data/?level=", Urls.XPLimit);
        SessionState.End();
    }
}

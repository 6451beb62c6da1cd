/*
 * Checks what the client remembers about a player between starts, and how settings turn into
 * flags, keys, version numbers and portal rules. Play imitates a program start: it drops the state
 * in memory, but keeps the saved preferences, so each call depends on the calls before it. The
 * other tests set values on settings objects or static classes and read the results.
 */
using Pavuro.Client.Session;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Foundation;

public sealed class SettingsTest : FoundationFixture
{
    /// <summary>
    /// The preferences are kept in static state, which would otherwise reach the next test.
    /// </summary>
    public override void Dispose()
    {
        PlayerPrefsManager.Forget();
        base.Dispose();
    }

    /// <summary>Simulates a new start of the program on the same machine.</summary>
    static (bool First, bool Returning, bool SignedUp) Play(int world, int profile)
    {
        // The same folder is used again, so saved values survive while Forget clears those in
        // memory. EarlyInitialize has to come before Initialize.
        Folders.Use(Folders.Settings);
        SessionState.End();
        PlayerPrefsManager.Forget();
        PlayerPrefsManager.EarlyInitialize();
        PlayerPrefsManager.Initialize(world, profile);
        return (PlayerPrefsManager.IsFirstTimeSession, PlayerPrefsManager.IsReturningPlayer, PlayerPrefsManager.IsReturningAsSignedUp);
    }

    [Fact]
    public void PlayerPrefs_SeveralSessions_RememberFiftyWorldsAndSignUp()
    {
        // World 7 is new and so is the player. World 5 is new too, but the player is not. Both
        // later calls return to a known world, and only the one with profile 3 counts as signed
        // up.
        Assert.Equal((true, false, false), Play(7, profile: -1));
        Assert.Equal((false, false, false), Play(5, profile: 3));
        Assert.Equal((false, true, false), Play(7, profile: 0));
        Assert.Equal((false, true, true), Play(5, profile: 3));
        // These 49 worlds and world 5 fill the fifty places, so world 7, visited before world 5,
        // is forgotten. World 5 is still known, but this time it is not reported as a return after
        // signing up.
        for (int world = 100; world < 149; world++)
            Play(world, 3);
        Assert.Equal((false, true, false), Play(5, 3));
        Assert.False(Play(7, 3).Returning);

        // World 7 was stored by the call above. The broken list is treated as empty, and the first
        // start after it saves a valid one, so the second start knows the world again.
        Preferences.SetString("playedGamesList", "[1, 2");
        Preferences.Save();
        Assert.False(Play(7, 3).Returning);
        Assert.True(Play(7, 3).Returning);
    }

    [Fact]
    public void RegionConfig_KnownRegion_HasItsOwnStatisticsKey()
    {
        foreach (string tag in (string[])["local", "dev", "test", "friends", "br", "www"])
            Assert.Equal(tag, new RegionConfigManager { RegionTag = tag }.RegionConfig.StatsConfig.RegionKey);
        // Tags are case-sensitive, and an unknown one throws instead of falling back to some
        // region.
        Assert.Throws<InvalidOperationException>(() => new RegionConfigManager { RegionTag = "WWW" }.RegionConfig);
    }

    [Fact]
    public void ClientSettings_VariousFlagsAndPlayers_EnableAdsAndReviving()
    {
        const ClientSettingFlags Interstitials = ClientSettingFlags.InterstitalAdsEnabledAndroid,
            Newcomers = ClientSettingFlags.AdEnabledForFirstTimeUsers;
        // This is the first session, so the ads flag is not enough without the one for newcomers.
        // After the second Play the player is no longer new, and the ads flag suffices.
        Play(1, profile: 0);
        QBClientSettings.ClientSettingFlags = Interstitials;
        Assert.Equal((false, false), (QBClientSettings.InterstitialsAdsEnabled, QBClientSettings.EnableStats));
        QBClientSettings.ClientSettingFlags = Interstitials | Newcomers;
        Assert.True(QBClientSettings.InterstitialsAdsEnabled);
        Play(1, profile: 0);
        QBClientSettings.ClientSettingFlags = Interstitials | ClientSettingFlags.StatsEnabled;
        Assert.Equal((true, true), (QBClientSettings.InterstitialsAdsEnabled, QBClientSettings.EnableStats));
        // With several flags, all of them must be set. Here only one of the two is.
        Assert.False(QBClientSettings.IsFlagSet(Interstitials | Newcomers));

        QBClientSettings.ReviveFlags = 4;
        Assert.True(QBClientSettings.IsReviveFlagEnabledForSessionType);
        Assert.False(QBClientSettings.ReviveEnabled);
        // The revive flags are unchanged. It is the session's profile that turns the result to
        // false.
        QBGameControllerBase.GameSessionData = new() { profileID = 8 };
        Assert.False(QBClientSettings.IsReviveFlagEnabledForSessionType);
    }

    [Fact]
    public void Version_DigitsOrClock_AreConverted()
    {
        // The digits are split as 1, 23 and 456, followed by the build number. The version code is
        // the whole number.
        var settings = new PavuroSettingsContainer { VersionText = "123456", VersionBuild = 78 };
        Assert.Equal(("1.23.456.78", "1.23.456", 123456), (settings.VersionString, settings.VersionStringNoBuild, settings.VersionCode));
        settings.InvalidateStreamingAssetsCache(new(2024, 3, 5, 6, 7, 8, DateTimeKind.Utc));
        // The time is packed into bit fields: seconds and minutes take 6 bits each, hours and days
        // 5, the month 4, and the year, here 7 for 2024, lies above them. A later time thus gives
        // a greater number.
        Assert.Equal((7 << 26) + (3 << 22) + (5 << 17) + (6 << 12) + (7 << 6) + 8, settings.StreamingAssetVersion);
        Assert.Equal($"?version={settings.StreamingAssetVersion}", settings.UrlCacheAssetVersionArgument);
    }

    /// <summary>
    /// A rule applies to the listed host and its subdomains. The name must not match as the
    /// beginning of another host, within a path, or as the end of a longer word.
    /// </summary>
    [Theory]
    [InlineData("https://games.portal.test/play?id=3", EmbeddedSite.Poki)]
    [InlineData("portal.test", EmbeddedSite.Poki)]
    [InlineData("portal.test.evil.example", EmbeddedSite.None)]
    [InlineData("https://evil.example/portal.test", EmbeddedSite.None)]
    [InlineData("notportal.test", EmbeddedSite.None)]
    [InlineData("", EmbeddedSite.None)]
    public void PortalRules_OtherOrSimilarHost_DoNotApply(string page, EmbeddedSite expected)
    {
        var config = new EmbeddedPlayerConfig { SiteData = [new() { Sites = ["portal.test"], SiteEnum = EmbeddedSite.Poki }] };
        config.Initialize();
        config.OnURLSet(true, $$"""{"domain":"{{page}}"}""");
        Assert.Equal(expected, config.GetCurrentSiteData().SiteEnum);
        // Data that cannot be read leaves the current site as it was.
        config.OnURLSet(true, "no JSON");
        Assert.Equal(expected, config.GetCurrentSiteData().SiteEnum);
    }
}

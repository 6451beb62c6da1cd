/*
 * Checks the data kept about a player: first-time events as bits, profiles and their metadata as
 * JSON, avatar metadata as bytes, and what a subscription grants. The format tests compare the
 * exact text or bytes as well as the values read back, so a changed format shows up even when
 * reading and writing still agree with each other. Other tests feed in broken input or compute
 * boosts from the subscription rules. Each test builds its own objects.
 */
using System.Text.Json;

namespace Pavuro.Model.Tests;

public class AccountTest
{
    [Fact]
    public void FirstTimeState_EventsSet_AreStoredAsBits()
    {
        var state = new FirstTimeState();
        Assert.Equal(("", 0), (state.ToString(), state.ByteArray.Length));
        state.SetFirstTimeEvent((FirstTimeEvent)9);
        // Event n is bit n % 8 of byte n / 8, so 9 sets bit 1 of the second byte, which gives 02.
        // The text has one digit for each number up to the highest one written.
        Assert.Equal(("0000000001", "00 02"), (state.ToString(), Hex.Text(state.ByteArray)));
        state.OverrideFirstTimeEvent((FirstTimeEvent)12, false);
        state.OverrideFirstTimeEvent((FirstTimeEvent)9, false);
        // Writing false to event 12 still lengthens the text to 13 digits, and clearing event 9
        // doesn't shorten it.
        Assert.Equal("0000000000000", state.ToString());

        state.ByteArray = Hex.Bytes("01 80");
        // Number -1 counts as occurred though it has no bit. Two bytes hold the events 0 to 15, so
        // 16 is just not set, and asking for -2 doesn't throw.
        bool[] occurred = [.. new[] { -1, 0, 1, 15, 16, -2 }.Select(number => state.HasFirstTimeEventOccured((FirstTimeEvent)number))];
        Assert.Equal([true, true, false, true, false, false], occurred);
        // Setting is stricter than asking: -1 throws here, and the bytes must stay as they were.
        foreach (int number in new[] { -1, int.MinValue, int.MaxValue })
            Assert.Throws<ArgumentOutOfRangeException>(() => state.SetFirstTimeEvent((FirstTimeEvent)number));
        Assert.Equal("01 80", Hex.Text(state.ByteArray));
    }

    [Fact]
    public void ProfileMetaData_FlagsSet_WritesOnlySelectedMembers()
    {
        var data = new ProfileMetaData { MS = 0.5f, TestData = { ["a"] = "b" } };
        data.FirstTimeState.SetFirstTimeEvent((FirstTimeEvent)9);
        data.ProfileHighlightState.SetHighlightToSeen(3, 41);
        data.ProfileHighlightState.SetHighlightToSeen(3, 42);
        string all = JsonText.Of(data);
        // "AAI=" is Base64 for the bytes 00 02, which is event 9. Slot 3 keeps a single ID, so 42
        // has replaced 41.
        Assert.Equal(
            """{"FirstTimeState":{"ByteArray":"AAI="},"ProfileHighlightState":{"slotSeenIdMap":{"3":42}},"MS":0.5,"TestData":{"a":"b"}}""",
            all);
        Assert.Equal(all, JsonText.Of(JsonText.Read<ProfileMetaData>(all)));

        data.SerializeFlags = ProfileMetaData.SerializeFlag.MouseSensitivity;
        Assert.Equal("""{"MS":0.5}""", JsonText.Of(data));
        data.SerializeFlags = ProfileMetaData.SerializeFlag.Nothing;
        Assert.Equal("{}", JsonText.Of(data));
        // An object built with false can be created, but writing it throws.
        var error = Assert.Throws<InvalidOperationException>(() => JsonText.Of(new ProfileMetaData(false)));
        Assert.Equal("Can't serialize meta data. Not initialized.", error.Message);
    }

    [Fact]
    public void UserProfile_SentAsJson_KeepsValues()
    {
        var member = new UserProfileData
        {
            UserName = "Zoë",
            Gold = 12,
            SubscriptionData = new()
            {
                SubscriptionType = SubscriptionType.Membership2,
                SubscriptionActivateTime = DateTime.UtcNow.AddDays(-2),
                SubscriptionDuration = TimeSpan.FromDays(3),
            },
        };
        var read = JsonText.Read<UserProfileData>(JsonText.Of(member));
        Assert.Equal(("Zoë", 12, SubscriptionType.Membership2), (read.UserName, read.Gold, read.SubscriptionData.SubscriptionType));
        Assert.True(read.SubscriptionData.GetHasTimeLeft());
        // Two of the three days have passed, which leaves just under 24 hours. The lower bound
        // allows the test to take six minutes.
        Assert.InRange(read.SubscriptionData.GetTimeLeft().TotalHours, 23.9, 24);
        // With two days, the subscription ends at the moment the test took the time, which has
        // passed by now.
        read.SubscriptionData.SubscriptionDuration = TimeSpan.FromDays(2);
        Assert.False(read.SubscriptionData.GetHasTimeLeft());
        Assert.False(UserProfileData.GetTouristProfileData("Guest").SubscriptionData.GetHasTimeLeft());
    }

    [Fact]
    public void JsonText_UntrustedInput_UsesDefaultsOrThrows()
    {
        // Unknown members, missing members, nulls, and enums by number or name.
        var profile = JsonText.Read<UserProfileData>(
            """{"Gold":3,"Extra":[1,{}],"UserName":null,"SubscriptionData":{"SubscriptionType":"Membership1","ExpiredSubscriptionType":2}}""");
        // A null in the JSON becomes an empty name, so readers of UserName don't get null here.
        Assert.Equal((3, ""), (profile.Gold, profile.UserName));
        Assert.Equal(SubscriptionType.Membership1, profile.SubscriptionData.SubscriptionType);
        Assert.Equal(SubscriptionType.Membership2, profile.SubscriptionData.ExpiredSubscriptionType);

        // Keys may be names or numbers too, and are written as names. Invalid is the exception
        // below: it is written as the number -1.
        var byTier = JsonText.Read<Dictionary<GamePassTier, int>>("""{"Tier2":5,"1":6}""");
        Assert.Equal("""{"Tier2":5,"Tier1":6}""", JsonText.Of(byTier));
        Assert.Equal("-1", JsonText.Of(FriendStatus.Invalid));
        Assert.Equal(FriendStatus.Invalid, JsonText.Read<FriendStatus>("-1"));

        // The text "null" throws and doesn't return null, numbers too big for an int aren't cut
        // off, and 100,000 open brackets must end in a JsonException and not in a stack overflow.
        string[] broken =
        [
            "", "null", "[]", """{"Gold":"x"}""", """{"Gold":99999999999}""", """{"SubscriptionData":{"SubscriptionType":"Member"}}""",
            """{"SubscriptionData":{"SubscriptionType":99999999999}}""", """{"Gold":3""", "{\"A\":" + new string('[', 100_000),
        ];
        foreach (string text in broken)
            Assert.Throws<JsonException>(() => JsonText.Read<UserProfileData>(text));
    }

    [Fact]
    public void AvatarMetaDataMap_WrittenAndRead_KeepsEntries()
    {
        // In order: ID -1, the length 0 of an empty name, price -1 and two flags that are false.
        // The empty map is just its count.
        Assert.Equal("FF FF FF FF 00 FF FF FF FF 00 00", Hex.Text(new QbAvatarMetaData().ToByteArray()));
        Assert.Equal("00 00 00 00", Hex.Text(new QbAvatarMetaDataWoMap().ToByteArray()));

        var map = new QbAvatarMetaDataWoMap();
        map.Add(7, new(1, "Old", 0, false, false));
        // Adding under an existing key replaces the entry, so the map has two entries in the end,
        // not three.
        map.Add(7, new(1, "Ann", 20, true, true));
        map.Add(3, new());
        byte[] bytes = map.ToByteArray();
        Assert.Equal(
            "00 00 00 02 00 00 00 07 00 00 00 01 03 41 6E 6E 00 00 00 14 01 01 00 00 00 03 FF FF FF FF 00 FF FF FF FF 00 00",
            Hex.Text(bytes));
        var read = new QbAvatarMetaDataWoMap(new BytePacker(bytes));
        Assert.Equal(map.ToString(), read.ToString());

        // Moves the entry from key 7 to key 8. The second move from 7 below finds nothing there
        // and throws.
        read.ResetAvatar(7, 8);
        Assert.False(read.TryGetValue(7, out _));
        Assert.True(read.TryGetValue(8, out var avatar));
        Assert.Equal("avatarID: 1. name: Ann. priceGold: 20. isOnMarketPlace: True. canBeSoldOnMarketPlace: True.", avatar.ToString());
        Assert.Equal("AvatarWo not present in avatarWOIDAvatarMetaData",
            Assert.Throws<ArgumentException>(() => read.ResetAvatar(7, 9)).Message);

        for (int length = 0; length < bytes.Length; length++)
            Assert.Throws<EndOfStreamException>(() => new QbAvatarMetaDataWoMap(new BytePacker(bytes, 0, length)));
        // The count promises 2,147,483,647 entries with one byte left. This has to fail in the
        // same way as data that was cut off.
        Assert.Throws<EndOfStreamException>(() => new QbAvatarMetaDataWoMap(new BytePacker(Hex.Bytes("7F FF FF FF 00"))));
    }

    [Theory]
    // Type, other members present, total boost in percent, XP for 100 base XP.
    [InlineData(SubscriptionType.None, 0, 0, 100)]
    [InlineData(SubscriptionType.None, 3, 30, 130)]
    [InlineData(SubscriptionType.Membership1, 0, 50, 150)]
    [InlineData(SubscriptionType.Membership1, 3, 80, 180)]
    [InlineData(SubscriptionType.Membership1, 16, 210, 310)]
    [InlineData(SubscriptionType.Membership1, 50, 450, 550)]
    [InlineData(SubscriptionType.Membership2, 3, 64, 164)]
    public void XpBooster_OtherMembersPresent_IncreasesXp(SubscriptionType type, int members, int percent, int points)
    {
        // None gives 10 percent for each other member, and Membership1 adds 50 of its own: 50 + 3
        // * 10 = 80. With 50 members the others add 400 and not 500, so their share has a limit.
        var booster = new SubscriptionRulesWrapper(type).GetRule<XpBooster>(SubscriptionBenefit.XPBoost);
        Assert.Equal((percent, points), (booster.GetTotalXPBoost(members), booster.GetBoostedXp(100, members)));
    }

    [Fact]
    public void Subscription_EachType_GrantsItsBenefits()
    {
        // Joins the numbers of the granted benefits, so that one text stands for everything a type
        // grants.
        string Granted(SubscriptionType type) =>
            string.Join(' ', Enum.GetValues<SubscriptionBenefit>().Where(new SubscriptionRulesWrapper(type).HasBenefit)
                .Select(benefit => (int)benefit));
        Assert.Equal(["", "1 3 4 5", "1 3"], Enum.GetValues<SubscriptionType>().Select(Granted));

        var rules = new SubscriptionRulesWrapper(SubscriptionType.Membership2);
        Assert.Equal(7, rules.GetRule<GameCoinBooster>(SubscriptionBenefit.GameCoinBoost).GetBoostedGameCoins(7));
        // Just whole hundreds of percent count: 50 adds nothing to 7 coins, 100 adds 7, and 250
        // adds 14.
        Assert.Equal([7, 14, 21], new[] { 50, 100, 250 }.Select(percent => new GameCoinBooster(percent).GetBoostedGameCoins(7)));
        // The type argument has to match the rule stored for the benefit. It is cast, not
        // converted.
        Assert.Throws<InvalidCastException>(() => rules.GetRule<GameCoinBooster>(SubscriptionBenefit.XPBoost));
        var error = Assert.Throws<ArgumentException>(
            () => rules.GetRule<SubscriptionRuleBoolean>(SubscriptionBenefit.FreeBuildingMaterials));
        Assert.Equal("SubscriptionDefault must implement all rules. Does not implement: FreeBuildingMaterials", error.Message);
        Assert.Throws<ArgumentException>(() => new SubscriptionRulesWrapper((SubscriptionType)3));
    }
}

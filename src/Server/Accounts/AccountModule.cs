/*
 * Lets present players change the first-time events and mouse sensitivity in their own profile.
 * Register ties each request to its handler, with the same rate limit for them. The handlers write
 * through Account.Change into the profile's MetaData, which SendLists sends to a joining player.
 * Of the handlers, only SetFirstTimeEvent can give XP, for events in the rewarded table.
 */
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>Saves what an account keeps between sessions: the hints that were shown, and the mouse sensitivity.</summary>
sealed class AccountModule(Room room) : RoomModule(room)
{
    // Each change is saved. New players see many things for the first time.
    static readonly RateLimit remembering = new(2, 100);

    /// <summary>Events that give XP the first time.</summary>
    static readonly Dictionary<FirstTimeEvent, XPRewardType> rewarded = new()
    {
        [FirstTimeEvent.PM_LobbyState] = XPRewardType.SmallFirstTimeReward,
        [FirstTimeEvent.BM_ExitPlayInEditModeFromPlayMode] = XPRewardType.MediumFirstTimeReward,
        [FirstTimeEvent.BM_IntroduceControlsTutorial] = XPRewardType.MediumFirstTimeReward,
        [FirstTimeEvent.AEM_TryPainting] = XPRewardType.MediumFirstTimeReward,
        [FirstTimeEvent.BM_CubeTutorialOutro] = XPRewardType.HugeFirstTimeReward,
    };

    public override void Register(OperationTable operations)
    {
        operations.Answer<SetFirstTimeEvent, FirstTimeEventAnswer>(Permission.Present, SetFirstTimeEvent, remembering);
        operations.On<OverrideFirstTimeEvent>(Permission.Present, OverrideFirstTimeEvent, remembering);
        operations.On<ResetFirstTimeEvents>(Permission.Present, (sender, change) =>
            sender.Account.Change(profile => profile.MetaData.FirstTimeState.Reset(change.Value)), remembering);
        operations.On<SetMouseSensitivity>(Permission.Present, SetMouseSensitivity, remembering);
    }

    public override void SendLists(Player joiner)
    {
        // Without a list, the result is null, which isn't false, so the state is left alone. Only
        // a list that lacks the player's name leads to the reset.
        if (Room.Server.Options.PlayersWithHints?.Contains(joiner.Profile.Name) == false)
            joiner.Account.Change(static profile =>
            {
                // Players who know the shop are shown new accessories. That isn't a hint, so it stays as it is.
                var state = profile.MetaData.FirstTimeState;
                // Read before the reset, which would otherwise overwrite it.
                bool knowsShop = state.HasFirstTimeEventOccured(FirstTimeEvent.PM_AccessoryShop);
                state.Reset(true);
                state.OverrideFirstTimeEvent(FirstTimeEvent.PM_AccessoryShop, knowsShop);
            });
        joiner.Send(new ProfileMetaDataSent(true, joiner.Profile.MetaData, Room.Get<AccessoryModule>().NewTo(joiner.Profile),
            Room.Get<PlayTimeModule>().IsNewGame(joiner)));
    }

    FirstTimeEventAnswer SetFirstTimeEvent(Player sender, SetFirstTimeEvent first)
    {
        // Negative values are refused even if the enum defines them. The client still gets an
        // answer, with no reward, whereas OverrideFirstTimeEvent throws.
        if (first.Happened < 0 || !Enum.IsDefined(first.Happened))
            return new(first.Happened, XPRewardType.None);
        bool isRewarded = false;
        // Events of building and avatar editing give no XP during play.
        var reward = first.Happened < FirstTimeEvent.AvatarEditModeEvent || Room.Mode != QBGameMode.Play
            ? rewarded.GetValueOrDefault(first.Happened) : XPRewardType.None;
        // One transaction, so that the event and its XP are saved together or not at all.
        Room.Server.RunInTransaction(() =>
        {
            // Also runs when the reward is None, so events without XP are remembered too.
            sender.Account.Change(profile => profile.MetaData.FirstTimeState.SetFirstTimeEvent(first.Happened));
            isRewarded = reward != XPRewardType.None
                && Room.Get<RewardModule>().Give(sender, reward, XpOf(reward), $"first {first.Happened}");
        });
        // Names the reward only if Give returned true, not merely because the table lists one.
        return new(first.Happened, isRewarded ? reward : XPRewardType.None);
    }

    static void OverrideFirstTimeEvent(Player sender, OverrideFirstTimeEvent change)
    {
        if (change.Happened < 0 || !Enum.IsDefined(change.Happened))
            throw new RejectedException($"Unknown event {change.Happened}");
        sender.Account.Change(profile => profile.MetaData.FirstTimeState.OverrideFirstTimeEvent(change.Happened, change.Value));
    }

    /// <summary>
    /// The last arm serves HugeFirstTimeReward. Another type added to the rewarded table would also
    /// give 50 XP unless it gets its own arm.
    /// </summary>
    static int XpOf(XPRewardType reward) => reward switch
    {
        XPRewardType.SmallFirstTimeReward => 5,
        XPRewardType.MediumFirstTimeReward => 20,
        _ => 50,
    };

    void SetMouseSensitivity(Player sender, SetMouseSensitivity request)
    {
        // 0 is refused and 100 is accepted. Throwing here keeps the former value.
        if (request.Sensitivity is not (> 0 and <= 100))
            throw new RejectedException($"Invalid sensitivity {request.Sensitivity}");
        sender.Account.Change(profile => profile.MetaData.MS = request.Sensitivity);
    }
}

public sealed partial class ProfileRecord
{
    /// <summary>
    /// Part of the account's JSON. Records that lack it keep this new instance.
    /// </summary>
    public ProfileMetaData MetaData { get; set; } = new();
}

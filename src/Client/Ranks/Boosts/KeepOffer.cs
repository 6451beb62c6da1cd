using Pavuro.Client.Ads;
using Pavuro.Client.Avatar;
using Pavuro.Client.Flow;
using Pavuro.Client.Progression;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Ranks;

/// <summary>Offers the dead to keep what ends with a life: their boosts, and the tier that they try.</summary>
public sealed class KeepOffer : Component, IDeathOffer
{
    /// <summary>With a <see cref="KeepOfferHandler"/>.</summary>
    public required SceneObject Template { get; set; }

    public bool IsWanted => QBGameControllerBase.LocalPlayer.BoostController.GetActiveBoosts().Count > 0 || FreeTry.IsOn;
}

/// <summary>Says what the player would lose, and keeps it for him if he watches an advertisement.</summary>
public sealed class KeepOfferHandler : ReviveUIHandlerBase
{
    public required Text Header { get; set; }

    public required BoostIconManager BoostIcons { get; set; }

    public required SceneObject Boosts { get; set; }

    /// <summary>Shows the player as what he can only be with the tier that he tries.</summary>
    public required CurrentSpawnRolePreviewer Figure { get; set; }

    /// <summary>All that belongs to the figure.</summary>
    public required SceneObject Class { get; set; }

    /// <summary>Behind it; one for each tier above the lowest.</summary>
    public List<SceneObject> TierBackgrounds { get; set; } = [];

    protected override AdContext AdContext => HasBoosts ? AdContext.Reboost : AdContext.PreviewTier;

    static bool HasBoosts => QBGameControllerBase.LocalPlayer.BoostController.GetActiveBoosts().Count > 0;

    public override void Initialize(Action onContinue)
    {
        base.Initialize(onContinue);
        Header.Value = HasBoosts ? TM._("Keep your boosters?")
            : TM.GetTextWithValues("Keep playing as Tier {0}?", (int)GamePassesManager.PlayerPlanetData!.PreviewGamePassTier);
        foreach (var boost in QBGameControllerBase.LocalPlayer.BoostController.GetActiveBoosts())
            BoostIcons.CreateBoosterIcon(boost.Type, Boosts);
        Class.SetActive(FreeTry.IsInTempClass);
        if (!FreeTry.IsInTempClass)
            return;
        Figure.SetupPreviewer();
        Figure.ChangeAnimation("Walk");
        for (int i = 0; i < TierBackgrounds.Count; i++)
            TierBackgrounds[i].SetActive(i + 1 == (int)GamePassesManager.UsableTier);
    }

    /// <summary>What he keeps he has still, so he only has to go on.</summary>
    protected override void OnRewardedAdWatched(RewardedAdResult result)
    {
        // The round was over before the advertisement.
        if (IsGone)
            return;
        if (result != RewardedAdResult.RewardUnlocked)
        {
            if (HasBoosts)
                GoOnWithout(result);
            else
                TryAgain(result);
            return;
        }
        AskToContinue();
    }

    protected override void OnTimeElapsed() => GoOnWithout(RewardedAdResult.ErrorTimeout);

    protected override void OnAdFinishedContinue()
    {
        FindAbove<IUIStack>()?.Close(Object);
        Commands.EnterPlayingState();
        QBGameControllerBase.PlayModeUI?.InLobbyState = false;
    }

    /// <summary>Who only tries a tier doesn't lose it by a video that didn't play.</summary>
    void TryAgain(RewardedAdResult result)
    {
        Resume();
        if (result == RewardedAdResult.RewardNotUnlocked)
            FindAbove<IModalPopupCreator>()?.Create(TM._("The video was canceled. Your Free Try has not been activated."),
                TM._("Video canceled"));
        else
            FindAbove<IModalPopupCreator>()?.Create(QBGameControllerBase.AdManager!.RewardedAdNotAvailableText, TM._("No Ad Available"));
    }
}

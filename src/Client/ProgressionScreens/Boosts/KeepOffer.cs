using Pavuro.Client.Ads;
using Pavuro.Client.Avatars;
using Pavuro.Client.Flow;
using Pavuro.Client.Progression;
using Pavuro.Client.RoleScreens;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>Offers dead players to keep what they would lose on death: their boosts and the tier that they are trying.</summary>
public sealed class KeepOffer : Component, IDeathOffer
{
    /// <summary>Has a <see cref="KeepOfferHandler"/>.</summary>
    public required SceneObject Template { get; set; }

    public bool IsWanted => QBGameControllerBase.LocalPlayer.BoostController.EndingBoosts.Count > 0 || TierTrial.IsOn;
}

/// <summary>Shows what the player would lose, and lets them keep it for watching an ad.</summary>
public sealed class KeepOfferHandler : ReviveUIHandlerBase
{
    public required Text Header { get; set; }

    public required BoostIconManager BoostIcons { get; set; }

    /// <summary>The parent of the icons.</summary>
    public required SceneObject Boosts { get; set; }

    /// <summary>The parent of the icons if they are beside the avatar.</summary>
    public required SceneObject ClassBoosts { get; set; }

    /// <summary>Shows the player's avatar if its class requires the tier that they are trying.</summary>
    public required CurrentSpawnRolePreviewer Previewer { get; set; }

    /// <summary>The parent of everything that belongs to the avatar.</summary>
    public required SceneObject Class { get; set; }

    /// <summary>The backgrounds behind the avatar, one for each tier above the lowest.</summary>
    public List<SceneObject> TierBackgrounds { get; set; } = [];

    protected override AdContext AdContext => HasBoosts ? AdContext.Reboost : AdContext.PreviewTier;

    static bool HasBoosts => QBGameControllerBase.LocalPlayer.BoostController.EndingBoosts.Count > 0;

    public override void Initialize(Action onContinue)
    {
        base.Initialize(onContinue);
        Header.Value = HasBoosts ? TM._("Keep your boosters?")
            : TM.GetTextWithValues("Keep playing as Tier {0}?", (int)GamePassesManager.PlayerPlanetData!.PreviewGamePassTier);
        foreach (var boost in QBGameControllerBase.LocalPlayer.BoostController.EndingBoosts)
            BoostIcons.CreateBoosterIcon(boost.Type, TierTrial.IsInTempClass ? ClassBoosts : Boosts);
        Class.SetActive(TierTrial.IsInTempClass);
        if (!TierTrial.IsInTempClass)
            return;
        Previewer.SetupPreviewer();
        Previewer.ChangeAnimation("Walk");
        for (int i = 0; i < TierBackgrounds.Count; i++)
            TierBackgrounds[i].SetActive(i + 1 == (int)GamePassesManager.UsableTier);
    }

    /// <summary>The player hasn't lost anything yet, so they only have to continue.</summary>
    protected override void OnRewardedAdWatched(RewardedAdResult result)
    {
        // The round ended before the ad did.
        if (IsDestroyed)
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

    /// <summary>If the video couldn't be played, players don't lose the tier that they are trying.</summary>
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

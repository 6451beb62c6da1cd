using Pavuro.Client.Ads;
using Pavuro.Client.Avatars;
using Pavuro.Client.Flow;
using Pavuro.Client.GameModes;
using Pavuro.Client.Progression;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.RoleScreens;

/// <summary>Gives players the next higher tier for one life, usually for watching an ad.</summary>
static class TierTrial
{
    static GamePassTier OwnTier => GamePassesManager.PlayerPlanetData?.GamePassTier ?? GamePassTier.Tier3;

    public static bool IsOn => GamePassesManager.PlayerPlanetData is { } own && own.PreviewGamePassTier > own.GamePassTier;

    /// <summary>Whether the player's class requires a higher tier than they own.</summary>
    public static bool IsInTempClass => QBGameControllerBase.SpawnRoleDataMediatorLocal.TierRequirement.Value > OwnTier;

    /// <summary>Builders can choose their tier freely.</summary>
    public static bool IsOffered => QBClientSettings.RewardedAdsEnabled && QBGameControllerBase.GameMode != QBGameMode.Edit;

    /// <summary>Whether it is the player's next tier, they aren't trying it yet, and it unlocks something in the game.</summary>
    public static bool IsOfferedFor(GamePassTier tier) => IsOffered && GamePassesManager.GamePassesActive
        && (int)tier == (int)OwnTier + 1 && GamePassesManager.UsableTier < tier
        && QBGameControllerBase.Game.GameTierShopRepository.GetTierItemData(tier) is not null;

    /// <summary>Whether the next trial requires an ad.</summary>
    public static bool TakesAd => !TogglePreviewState.FreeTryWithoutAdAvailable;

    /// <param name="place">Any element of the screen that offers it.</param>
    /// <param name="tier">The tier that the player wants to use.</param>
    public static void Start(Component place, GamePassTier tier, Action unlocked)
    {
        if (GamePassesManager.TogglePreviewState is not { CanToggle: true })
        {
            place.FindAbove<IModalPopupCreator>()?.Create(TM._("Free try cannot be activated at this moment."), TM._("An error occurred"));
        }
        else if (TogglePreviewState.FreeTryWithoutAdAvailable)
        {
            TogglePreviewState.FreeTryWithoutAdAvailable = false;
            Ask(place, () => GamePassesManager.UsableTier >= tier, unlocked);
        }
        else
        {
            QBGameControllerBase.AdManager?.RequestRewardedAd(result => OnAdWatched(place, result, tier, unlocked), AdContext.PreviewTier);
        }
    }

    /// <summary>Ends the trial after the player has died. If their class requires the tier, they have to choose another one.</summary>
    /// <param name="goOn">Called if the player can keep their class.</param>
    public static void End(Component place, Action goOn)
    {
        if (GamePassesManager.GamePassesActive && IsOn)
            Ask(place, () => !IsOn, Choose, givenUp: Choose);
        else if (GamePassesManager.GamePassesActive && IsInTempClass)
            Choose();
        else
            goOn();

        void Choose()
        {
            if (!IsInTempClass)
            {
                goOn();
                return;
            }
            var (game, needed) = (QBGameControllerBase.Game, QBGameControllerBase.SpawnRoleDataMediatorLocal.TierRequirement.Value);
            bool staysInTeam = game.TeamManager.TeamCount < 2
                || SpawnRole.Of(QBGameControllerBase.LocalPlayer.Team).Exists(role => role.Tier < needed);
            // Otherwise the avatar would play the next round while the player is still choosing.
            QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.RemoveFromGame();
            if (staysInTeam)
                place.FindAbove<SharedWindows>()?.Open<SpawnRoleMenu>(static menu => menu.HideBackButton());
            else
                place.FindAbove<SharedWindows>()?.Open<TeamMenu>();
        }
    }

    static void OnAdWatched(Component place, RewardedAdResult result, GamePassTier tier, Action unlocked)
    {
        if (place == null)
            return;
        var popups = place.FindAbove<IModalPopupCreator>();
        if (result == RewardedAdResult.RewardUnlocked || QBGameControllerBase.EditModeUI is not null)
            Ask(place, () => GamePassesManager.UsableTier >= tier, unlocked);
        else if (result == RewardedAdResult.RewardNotUnlocked)
            popups?.Create(TM._("The video was canceled. Your Free Try has not been activated."), TM._("Video canceled"));
        else if (result != RewardedAdResult.ErrorTimeout)
            popups?.Create(QBGameControllerBase.AdManager!.RewardedAdNotAvailableText, TM._("No Ad Available"));
    }

    /// <param name="givenUp">Called if the player stops waiting for the response.</param>
    static void Ask(Component place, Func<bool> isDone, Action done, Action? givenUp = null)
    {
        var stack = place.FindAbove<IUIStack>()!;
        var wait = place.FindAbove<IModalPopupCreator>()!.Create();
        var waiting = wait.Object;
        GamePassesManager.OnPlayerPlanetDataUpdated += OnUpdate;
        wait.Canceled += () =>
        {
            GamePassesManager.OnPlayerPlanetDataUpdated -= OnUpdate;
            if (place != null)
                givenUp?.Invoke();
        };
        QBGameControllerBase.OperationRequests.TogglePreviewTier();

        void OnUpdate()
        {
            stack.Close(waiting);
            // Other changes of the player's progress can arrive before the response.
            if (place != null && !isDone())
                return;
            GamePassesManager.OnPlayerPlanetDataUpdated -= OnUpdate;
            if (place != null)
                done();
        }
    }
}

/// <summary>One of the steps after death: ends a trial that was only valid for one life.</summary>
public sealed class TierTrialEnd : Component, IDeathCleanup
{
    public void Settle(Action goOn) => TierTrial.End(this, goOn);
}

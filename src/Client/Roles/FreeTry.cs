using Pavuro.Client.Ads;
using Pavuro.Client.Flow;
using Pavuro.Client.GameModes;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.UI;

namespace Pavuro.Client.Roles;

/// <summary>Lends the player the tier above his own for one life, as a rule for watching an advertisement.</summary>
static class FreeTry
{
    static GamePassTier OwnTier => GamePassesManager.PlayerPlanetData?.GamePassTier ?? GamePassTier.Tier3;

    public static bool IsOn => GamePassesManager.PlayerPlanetData is { } own && own.PreviewGamePassTier > own.GamePassTier;

    /// <summary>The player is what only a higher tier than his own can be.</summary>
    public static bool IsInTempClass => QBGameControllerBase.SpawnRoleDataMediatorLocal.TierRequirement.Value > OwnTier;

    /// <summary>Builders set their tier as they like.</summary>
    public static bool IsOffered => QBClientSettings.RewardedAdsEnabled && QBGameControllerBase.GameMode != QBGameMode.Edit;

    /// <summary>It is the one above his own, he doesn't try it yet, and there is something in the game that it opens.</summary>
    public static bool IsOfferedFor(GamePassTier tier) => IsOffered && GamePassesManager.GamePassesActive
        && (int)tier == (int)OwnTier + 1 && GamePassesManager.UsableTier < tier
        && QBGameControllerBase.Game.GameTierShopRepository.GetTierItemData(tier) is not null;

    /// <summary>The next one comes behind an advertisement.</summary>
    public static bool TakesAd => !TogglePreviewState.FreeTryWithoutAdAvailable;

    /// <param name="place">On the screen that offers it.</param>
    /// <param name="tier">That he wants to use.</param>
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

    /// <summary>His life is over. Who was what he can't be any more chooses anew.</summary>
    /// <param name="goOn">For everybody else.</param>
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

    /// <param name="givenUp">The answer doesn't come.</param>
    static void Ask(Component place, Func<bool> isDone, Action done, Action? givenUp = null)
    {
        var stack = place.FindAbove<IUIStack>()!;
        var wait = place.FindAbove<IModalPopupCreator>()!.Create();
        var waiting = wait.Object;
        GamePassesManager.OnPlayerPlanetDataUpdated += OnUpdate;
        wait.GivenUp += () =>
        {
            GamePassesManager.OnPlayerPlanetDataUpdated -= OnUpdate;
            if (place != null)
                givenUp?.Invoke();
        };
        QBGameControllerBase.OperationRequests.TogglePreviewTier();

        void OnUpdate()
        {
            stack.Close(waiting);
            // Something else may have changed before the answer came.
            if (place != null && !isDone())
                return;
            GamePassesManager.OnPlayerPlanetDataUpdated -= OnUpdate;
            if (place != null)
                done();
        }
    }
}

/// <summary>Among the screens of death: what was lent for a life goes back.</summary>
public sealed class FreeTryEnd : Component, ILifeEnd
{
    public void Settle(Action goOn) => FreeTry.End(this, goOn);
}

/*
 * Holds up the steps after a death while a tier celebration is open, then calls the continuation
 * it was given from Update.
 */
using Pavuro.Client.Flow;
using Pavuro.Client.Progression;
using Pavuro.Client.UI;

namespace Pavuro.Client.Ranks;

/// <summary>Whoever has reached a tier in the life that is over sees it celebrated before he goes on.</summary>
public sealed class TierReachedStep : Component, IDeathStep
{
    SceneObject? celebration;
    Action? goOn;

    public bool TryShow(Action goOn)
    {
        if (!GamePassesManager.GamePassesActive || !TierUnlockedPopupController.IsDue)
            return false;
        FindAbove<SharedWindows>()?.Open<TierUnlockedPopupController>(popup =>
        {
            (celebration, this.goOn) = (popup.Object, goOn);
            popup.Initialize(GamePassesManager.PlayerPlanetData!.GamePassTier, wasPurchased: false, wasTempUnlocked: false);
        });
        // Still null if the window's callback hasn't run, so the caller isn't told to wait for a
        // celebration.
        return this.goOn is not null;
    }

    protected override void Update()
    {
        if (goOn is null || celebration != null)
            return;
        var next = goOn;
        // Cleared before the call, so that it runs once and a continuation set during it survives.
        goOn = null;
        next();
    }
}

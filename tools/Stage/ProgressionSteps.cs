/*
 * Registers conditions that wait for a tier or level, and values that print the player's progress,
 * gold and boosts.
 */
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Model;

namespace Pavuro.Stage;

/// <summary>Script steps for tiers, levels and gold.</summary>
static class ProgressionSteps
{
    static QBLocalPlayer Player => QBGameControllerBase.LocalPlayer;

    /// <summary>
    /// Only the value tier uses this and throws without data. The conditions compare null instead,
    /// which gives false, so a script can wait until the data arrives.
    /// </summary>
    static PlayerPlanetData Progress => GamePassesManager.PlayerPlanetData ?? throw new StageException("there are no tiers here.");

    internal static void Register()
    {
        // until tier 1
        foreach (var tier in Enum.GetValues<GamePassTier>())
            StageSteps.Conditions[$"tier {(int)tier}"] = () => GamePassesManager.PlayerPlanetData?.GamePassTier >= tier;
        for (int i = 2; i <= 9; i++)
        {
            // Each condition needs its own copy. All lambdas would share the loop variable i,
            // which is 10 after the loop.
            int level = i;
            StageSteps.Conditions[$"level {level}"] = () => Player.XPProgressData?.Level >= level;
        }
        // The part about a tried tier appears only while the preview is on.
        StageSteps.Values["tier"] = () => $"{(int)Progress.GamePassTier} with {Progress.ProgressionGamePoints} crystals"
            + (GamePassesManager.TogglePreviewState is { IsOn: true } trying ? $", tries {(int)trying.PreviewTier}" : "");
        StageSteps.Values["gold"] = () => $"{Player.UserProfileData.Gold}";
        StageSteps.Values["xp"] = () => Player.XPProgressData is { } progress ? $"{progress.XP}, level {progress.Level}" : "not known yet";
        StageSteps.Values["boosts"] = () => Player.BoostController.GetActiveBoosts() is { Count: > 0 } boosts
            ? string.Join(", ", boosts.Select(boost => boost.Description))
            : "none";
    }
}

/*
 * Draws the power of a class against the limit of tier 0 and lets the builder choose another tier.
 * The menu keeps the last cost and tier, and a change of either redraws through
 * UpdateSpawnRoleCost. SelectTier opens a copy of the chooser, whose choice comes back through a
 * callback that updates the menu and then informs the owner.
 */
using System.Globalization;
using Pavuro.Client.Roles;
using Pavuro.Client.UI;

namespace Pavuro.Client.Editor;

/// <summary>Shows the required tier of a class and its power, which is limited for classes of tier 0.</summary>
public sealed class SpawnRoleTierEditorMenu : Component
{
    int spawnRoleCost;
    GamePassTier currentTier;
    Action<GamePassTier> changeTierRequirement = null!;

    public required Text CurrentTierNumberText { get; set; }

    public required Text ProgressBarText { get; set; }

    public required ProgressBar ProgressBar { get; set; }

    public required SpawnRoleTierSettings TierSettingsTemplate { get; set; }

    public void Initialize(GamePassTier tier, int cost, Action<GamePassTier> changeTierRequirement)
    {
        (spawnRoleCost, this.changeTierRequirement) = (cost, changeTierRequirement);
        // The cost must be stored by now, because UpdateTier draws with it.
        UpdateTier(tier);
    }

    /// <summary>
    /// Doesn't call changeTierRequirement, so the owner can pass on a tier without being called
    /// back.
    /// </summary>
    public void UpdateTier(GamePassTier tier)
    {
        currentTier = tier;
        CurrentTierNumberText.Value = ((int)tier).ToString(CultureInfo.InvariantCulture);
        UpdateSpawnRoleCost(spawnRoleCost);
    }

    public void UpdateSpawnRoleCost(int cost)
    {
        spawnRoleCost = cost;
        bool isLimited = currentTier == GamePassTier.Tier0;
        // The cast avoids whole-number division: 50 of 200 gives 0.25, not 0. Negative costs show
        // an empty bar, costs above the limit a full one, while the text keeps the real number.
        ProgressBar.Progress = isLimited ? Math.Clamp((float)cost / SkillPower.MaxForEverybody, 0, 1) : 1;
        ProgressBarText.Value = isLimited ? $"{cost}/{SkillPower.MaxForEverybody}" : cost.ToString(CultureInfo.InvariantCulture);
    }

    public void SelectTier()
    {
        var chooser = TierSettingsTemplate.Object.Copy().Get<SpawnRoleTierSettings>()!;
        FindAbove<IUIStack>()?.Push(chooser.Object, UIPushOption.InvisibleBlocker, null, UIGroupFlags.InventoryUI, Object);
        // Whether tier 0 can be chosen is decided on opening, from the cost at that time.
        chooser.Initialize(currentTier, SkillPower.IsAllowed(GamePassTier.Tier0, spawnRoleCost), tier =>
        {
            UpdateTier(tier);
            changeTierRequirement(tier);
        });
    }
}

/// <summary>Lets builders select the required tier of a class. Closes after the selection.</summary>
public sealed class SpawnRoleTierSettings : Component
{
    Action<GamePassTier> onChangeTier = null!;

    /// <summary>Set by the template, in ascending order.</summary>
    public Button[] TierButtons { get; set; } = [];

    /// <summary>The marks for the current tier.</summary>
    public SceneObject[] TierSelectedEffectObjects { get; set; } = [];

    public void Initialize(GamePassTier currentTier, bool canSelectTier0, Action<GamePassTier> onChangeTier)
    {
        this.onChangeTier = onChangeTier;
        // The order of the buttons matters: the first one must be tier 0.
        TierButtons[0].Interactable = canSelectTier0;
        // The index is the tier's number, so a tier beyond the array shows no mark.
        for (int tier = 0; tier < TierSelectedEffectObjects.Length; tier++)
            TierSelectedEffectObjects[tier].SetActive(tier == (int)currentTier);
    }

    public void SelectTier(GamePassTier tier)
    {
        onChangeTier(tier);
        FindAbove<IUIStack>()?.Close(Object);
    }
}

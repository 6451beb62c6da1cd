using System.Globalization;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.UI;

namespace Pavuro.Client.Editor;

/// <summary>Shows what tier a role takes and how strong it is: only so much is allowed in a role for everybody.</summary>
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
        UpdateTier(tier);
    }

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
        ProgressBar.Progress = isLimited ? Math.Clamp((float)cost / SkillPower.MostForEverybody, 0, 1) : 1;
        ProgressBarText.Value = isLimited ? $"{cost}/{SkillPower.MostForEverybody}" : cost.ToString(CultureInfo.InvariantCulture);
    }

    public void SelectTier()
    {
        var chooser = TierSettingsTemplate.Object.Copy().Get<SpawnRoleTierSettings>()!;
        FindAbove<IUIStack>()?.Push(chooser.Object, UIPushOption.InvisibleBlocker, null, UIGroupFlags.InventoryUI, Object);
        chooser.Initialize(currentTier, SkillPower.IsAllowed(GamePassTier.Tier0, spawnRoleCost), tier =>
        {
            UpdateTier(tier);
            changeTierRequirement(tier);
        });
    }
}

/// <summary>A builder chooses what tier it takes to be a role. It closes with the choice.</summary>
public sealed class SpawnRoleTierSettings : Component
{
    Action<GamePassTier> onChangeTier = null!;

    /// <summary>The template names them, from the lowest tier up.</summary>
    public Button[] TierButtons { get; set; } = [];

    /// <summary>The marks of the present one.</summary>
    public SceneObject[] TierSelectedEffectObjects { get; set; } = [];

    public void Initialize(GamePassTier currentTier, bool canSelectTier0, Action<GamePassTier> onChangeTier)
    {
        this.onChangeTier = onChangeTier;
        TierButtons[0].Interactable = canSelectTier0;
        for (int tier = 0; tier < TierSelectedEffectObjects.Length; tier++)
            TierSelectedEffectObjects[tier].SetActive(tier == (int)currentTier);
    }

    public void SelectTier(GamePassTier tier)
    {
        onChangeTier(tier);
        FindAbove<IUIStack>()?.Close(Object);
    }
}

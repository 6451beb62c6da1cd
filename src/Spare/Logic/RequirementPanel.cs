namespace Pavuro.Spare;

/// <summary>A price that shows whether the player can afford it.</summary>
public sealed class RequirementPanel : Component
{
    // Set by the template.

    public Image? CanUseSprite { get; set; }

    public Text? RequirementCost { get; set; }

    public void SetRequirementCostText(int cost) => RequirementCost!.Value = $"{cost}";

    public void SetCanAfford(Sprite? sprite) => CanUseSprite!.Sprite = sprite;
}

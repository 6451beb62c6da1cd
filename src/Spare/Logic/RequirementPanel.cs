namespace Pavuro.Spare;

/// <summary>A price, and whether the player can pay it.</summary>
public sealed class RequirementPanel : Component
{
    // The template names these.

    public Image? CanUseSprite { get; set; }

    public Text? RequirementCost { get; set; }

    public void SetRequirementCostText(int cost) => RequirementCost!.Value = $"{cost}";

    public void SetCanAfford(Sprite? sprite) => CanUseSprite!.Sprite = sprite;
}

/*
 * Requires a minimum player level for using an object; the base class reads it from the settings,
 * and 0 means none. The level is compared at each query, so a level gained later counts without a
 * settings update.
 */
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>A thing can be used from a level on.</summary>
public sealed class LevelBasedUseRequirement() : UseRequirement("levelAmount", 0, ShowUseOption.UsingLevels)
{
    public override UseRequirementType Type => UseRequirementType.Level;

    protected override bool IsMet => QBGameControllerBase.LocalPlayer.Level >= Value;

    protected override float LabelScale => 0.5f;

    protected override SceneObject CreateLabel() => TemplatePool.Instance.LevelDisplayTemplate.Object;

    protected override void Show(SceneObject label) => label.Get<LevelDisplayCube>()!.SetAmount(Value);
}

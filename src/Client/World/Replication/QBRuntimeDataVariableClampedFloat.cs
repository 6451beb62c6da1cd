/*
 * Clamps each float assigned through Value before the base class stores it.
 */
namespace Pavuro.Client.World;

/// <summary>A number that stays within bounds, whatever is assigned here.</summary>
public sealed class QBRuntimeDataVariableClampedFloat : QBRuntimeDataVariableT<float>
{
    readonly float min, max;

    internal QBRuntimeDataVariableClampedFloat(QBWorldObjectClient owner, string variableId, float sendInterval, bool writeThrough, float min, float max)
        : base(owner, variableId, sendInterval, writeThrough) => (this.min, this.max) = (min, max);

    public override float Value
    {
        get => base.Value;
        // With bounds 0 and 100, assigning 130 stores 100; Math.Clamp throws if min exceeds max.
        set => base.Value = Math.Clamp(value, min, max);
    }
}

using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>
/// A requirement for using an object, such as coins, a level or a team. Builders set it in the object's settings, and a label above the
/// object shows it.
/// </summary>
/// <param name="key">The name of the setting.</param>
/// <param name="none">The value that means no requirement.</param>
/// <param name="sign">The icon option for this kind. The two following options show whether the player meets it.</param>
public abstract class UseRequirement(string key, int none, ShowUseOption sign)
{
    readonly int none = none;
    SceneObject? label;

    /// <summary>The parent of the label; null for a kind without one.</summary>
    public SceneObject? Root { get; init; }

    /// <summary>Moves the label from its normal position, in world space.</summary>
    public Vector3 Offset { get; init; }

    /// <summary>Whether players must press the use button even if there is no requirement.</summary>
    public bool HasUseWhenFree { get; init; }

    /// <summary>Whether the setting is stored even if there is no requirement.</summary>
    public bool KeepsSetting { get; init; }

    public abstract UseRequirementType Type { get; }

    /// <summary>The required amount.</summary>
    public int Value { get; private set; } = none;

    /// <summary>Whether a label is shown.</summary>
    public bool IsActive => label != null;

    protected bool IsSet => Value != none;

    protected abstract bool IsMet { get; }

    /// <summary>The state that players see, if it differs from the actual one.</summary>
    protected virtual bool IsShownAsMet => IsMet;

    protected virtual float LabelScale => 1;

    public virtual UseGUIResult GetCanUseGUIResult() =>
        IsSet && !IsMet ? UseGUIResult.CannotAfford : HasUseWhenFree ? UseGUIResult.NoCost : UseGUIResult.NoUseButton;

    public ShowUseOption GetShowOption() => IsSet ? (ShowUseOption)((int)sign | (int)sign << (IsShownAsMet ? 1 : 2)) : ShowUseOption.Normal;

    /// <summary>Called when the object has been used.</summary>
    public virtual void PayUseCost()
    {
    }

    /// <summary>Called when the server has rejected the use after the player paid for it.</summary>
    public virtual void ReturnUseCost()
    {
    }

    public void OnDataUpdate(QBWorldObject owner)
    {
        int before = Value;
        Value = owner.Data?.GetValueOrDefault(key) as int? ?? none;
        if (Value != before)
            OnChanged(before);
        // Removes unnecessary settings. All builders' clients request this, and the server does it once.
        if (!IsSet && !KeepsSetting && owner.Data?.ContainsKey(key) == true && QBGameControllerBase.GameMode == QBGameMode.Edit)
            QBGameControllerBase.OperationRequests.RemoveWorldObjectDataPartial(owner.Id, key);
        if (!IsSet || Root == null)
        {
            RemoveLabel();
            return;
        }
        if (label == null)
            label = CreateLabel().Copy(Root);
        Show(label);
    }

    /// <summary>Call this when the object is destroyed.</summary>
    public virtual void DestroyRequirement() => RemoveLabel();

    /// <summary>Arranges several labels in a ring around the pivot.</summary>
    public void CalculatePosAroundPivot(Vector3 pivot, float angle, float distance)
    {
        if (label.OrNull() is not { Transform: var place })
            return;
        place.LocalPosition = pivot + Vector3.Transform(new(0, 0, -distance), Rotations.FromAngles(0, angle, 0));
        place.LocalAngles = new(0, angle, 0);
        place.Position += Offset;
    }

    /// <summary>Deactivates the label if the scale is 0.</summary>
    public void SetScale(float scale)
    {
        label.OrNull()?.ActiveSelf = scale > 0;
        label.OrNull()?.Transform.LocalScale = new(scale * LabelScale);
    }

    /// <summary>The label's template.</summary>
    protected virtual SceneObject CreateLabel() => throw new NotSupportedException($"{GetType().Name} has no label.");

    /// <summary>Shows the required amount on the label.</summary>
    protected virtual void Show(SceneObject label)
    {
    }

    protected virtual void OnChanged(int before)
    {
    }

    void RemoveLabel()
    {
        label.OrNull()?.Destroy();
        label = null;
    }
}

public enum UseRequirementType
{
    Level = 0,
    GameCoin = 1,
    Star = 2,
    Team = 3,
    GameRank = 4,
}

/// <summary>Whether and how players can use an object.</summary>
[Flags]
public enum UseGUIResult
{
    /// <summary>It activates itself when the player is close.</summary>
    NoUseButton = 1,
    NoCost = 2,
    CanAfford = 4,
    CannotAfford = 8,
}

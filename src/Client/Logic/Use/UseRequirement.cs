using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>
/// Something that it takes to use a thing: coins, a level, a team. Builders set it in the thing's data; a sign over the thing tells of it.
/// </summary>
/// <param name="key">Of the setting.</param>
/// <param name="none">Its value when nothing is asked for.</param>
/// <param name="sign">Tells players of this kind of requirement. The next two options say whether they meet it.</param>
public abstract class UseRequirement(string key, int none, ShowUseOption sign)
{
    readonly int none = none;
    SceneObject? label;

    /// <summary>The sign hangs there; none for a kind without a sign.</summary>
    public SceneObject? Root { get; init; }

    /// <summary>By how much the sign is moved out of its place.</summary>
    public Vector3 Offset { get; init; }

    /// <summary>The thing is used by pressing the button, also when it costs nothing.</summary>
    public bool HasUseWhenFree { get; init; }

    /// <summary>The thing always has the setting, also when nothing is asked for.</summary>
    public bool KeepsSetting { get; init; }

    public abstract UseRequirementType Type { get; }

    /// <summary>How much is asked for.</summary>
    public int Value { get; private set; } = none;

    /// <summary>Whether a sign is shown.</summary>
    public bool IsActive => label != null;

    protected bool IsSet => Value != none;

    protected abstract bool IsMet { get; }

    /// <summary>What players are shown, where that differs from what they may do.</summary>
    protected virtual bool IsShownAsMet => IsMet;

    protected virtual float LabelScale => 1;

    public virtual UseGUIResult GetCanUseGUIResult() =>
        IsSet && !IsMet ? UseGUIResult.CannotAfford : HasUseWhenFree ? UseGUIResult.NoCost : UseGUIResult.NoUseButton;

    public ShowUseOption GetShowOption() => IsSet ? (ShowUseOption)((int)sign | (int)sign << (IsShownAsMet ? 1 : 2)) : ShowUseOption.Normal;

    /// <summary>The thing has been used.</summary>
    public virtual void PayUseCost()
    {
    }

    /// <summary>The server has rejected the use after it was paid for.</summary>
    public virtual void ReturnUseCost()
    {
    }

    public void OnDataUpdate(QBWorldObject owner)
    {
        int before = Value;
        Value = owner.Data?.GetValueOrDefault(key) as int? ?? none;
        if (Value != before)
            OnChanged(before);
        // Who wants nothing needs no setting. Every builder's client asks for it, and the server does it once.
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

    /// <summary>The thing goes.</summary>
    public virtual void DestroyRequirement() => RemoveLabel();

    /// <summary>Several signs stand in a ring around the pivot.</summary>
    public void CalculatePosAroundPivot(Vector3 pivot, float angle, float distance)
    {
        if (label.OrNone() is not { Transform: var place })
            return;
        place.LocalPosition = pivot + Vector3.Transform(new(0, 0, -distance), Rotations.FromAngles(0, angle, 0));
        place.LocalAngles = new(0, angle, 0);
        place.Position += Offset;
    }

    /// <summary>A sign without any size sleeps.</summary>
    public void SetScale(float scale)
    {
        label.OrNone()?.ActiveSelf = scale > 0;
        label.OrNone()?.Transform.LocalScale = new(scale * LabelScale);
    }

    /// <summary>The template of the sign.</summary>
    protected virtual SceneObject CreateLabel() => throw new NotSupportedException($"{GetType().Name} has no sign.");

    /// <summary>Writes what is asked for on the sign.</summary>
    protected virtual void Show(SceneObject label)
    {
    }

    protected virtual void OnChanged(int before)
    {
    }

    void RemoveLabel()
    {
        label.OrNone()?.Destroy();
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

/// <summary>What a player may do with a thing.</summary>
[Flags]
public enum UseGUIResult
{
    /// <summary>It works by itself, as soon as he is there.</summary>
    NoUseButton = 1,
    NoCost = 2,
    CanAfford = 4,
    CannotAfford = 8,
}

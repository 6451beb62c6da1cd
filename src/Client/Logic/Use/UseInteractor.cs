using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>
/// Lets players use a thing by pressing a button while they are near, if they have what it takes. Whoever owns it tells it of changed
/// settings, and when the thing goes.
/// </summary>
public sealed class UseInteractor
{
    const UseGUIResult Priced = UseGUIResult.CanAfford | UseGUIResult.CannotAfford;

    readonly QBWorldObjectClient owner;
    readonly TriggerBoxEvents? volume;
    readonly Func<int, bool> useFunction;
    readonly UseInteratorVisualization visuals;

    /// <param name="displayRoot">What it takes is shown there.</param>
    /// <param name="volume">Who is in it can use the thing. None for a thing that is used by being there alone.</param>
    /// <param name="useFunction">Gets the world object that uses it; false when nothing came of it.</param>
    /// <param name="labelHeight">Over the display root.</param>
    public UseInteractor(QBWorldObjectClient owner, SceneObject displayRoot, TriggerBoxEvents? volume, Func<int, bool> useFunction,
        float labelHeight = 2.5f)
    {
        (this.owner, this.volume, this.useFunction) = (owner, volume, useFunction);
        visuals = displayRoot.Add(new UseInteratorVisualization { Enabled = false, Owner = owner, Requirements = Requirements,
            Pivot = new(0, labelHeight, 0) });
        if (volume == null)
            return;
        volume.TriggerEnter += OnEnter;
        volume.TriggerExit += OnExit;
    }

    /// <summary>After it was used, nothing else can be before the player has come to it anew.</summary>
    public bool ResetsOthers { get; init; }

    /// <summary>What it takes to use it.</summary>
    public List<UseRequirement> Requirements { get; } = [];

    /// <summary>It was used just now: pressing the button does nothing, and nothing else is used in its place.</summary>
    public Func<bool>? IsBusy { get; init; }

    /// <summary>Whether somebody may use it at all. Gets the user's world object.</summary>
    public Func<int, bool>? CheckCanUse { get; init; }

    public int OwnerId => owner.Id;

    /// <summary>Null when the thing or its volume has gone.</summary>
    public Collider? Range => volume.OrNone()?.Collider.OrNone();

    /// <summary>It has a price or is refused: being there isn't enough, the player has to press the button.</summary>
    public bool NeedsButton => (EvaluateRequirementsUsability() & Priced) != 0;

    public void UpdateData()
    {
        foreach (var requirement in Requirements)
            requirement.OnDataUpdate(owner);
        visuals.CalculateSpacing();
    }

    public UseGUIResult EvaluateRequirementsUsability()
    {
        UseGUIResult all = 0;
        foreach (var requirement in Requirements)
            all |= requirement.GetCanUseGUIResult();
        return Requirements.Count > 0 ? all : UseGUIResult.NoCost;
    }

    public ShowUseOption GetGUIShowOptions()
    {
        var all = ShowUseOption.Normal;
        foreach (var requirement in Requirements)
            all |= requirement.GetShowOption();
        return all;
    }

    public bool GetInteractorCanBeUsed(int user) => CheckCanUse?.Invoke(user) != false;

    /// <summary>Who lacks something is told what.</summary>
    public bool Use(int user)
    {
        if ((EvaluateRequirementsUsability() & UseGUIResult.CannotAfford) == 0)
            return useFunction(user);
        NotificationController.PushNotification(NotificationType.Requirement, new ParameterTable { [NotificationKey.Subject] = owner.Id },
            NotificationLifetime.Low);
        return false;
    }

    public void PayUseCost()
    {
        foreach (var requirement in Requirements)
            requirement.PayUseCost();
    }

    public void ReturnUseCost()
    {
        foreach (var requirement in Requirements)
            requirement.ReturnUseCost();
    }

    public void Destroy()
    {
        volume.OrNone()?.TriggerEnter -= OnEnter;
        volume.OrNone()?.TriggerExit -= OnExit;
        foreach (var requirement in Requirements)
            requirement.DestroyRequirement();
    }

    void OnEnter(int user) => FindHandler(user).OrNone()?.AddUseInteractor(this);

    void OnExit(int user) => FindHandler(user).OrNone()?.RemoveUseInteractor(this);

    /// <summary>Only the player's own avatar has one.</summary>
    static UseInteractorHandler? FindHandler(int user) =>
        QBGameControllerBase.WOCM.GetWorldObjectClient(user) is { } wo ? wo.SceneObject.Get<UseInteractorHandler>() : null;
}

using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>
/// Lets nearby players use an object with the use button, if they meet the requirements. The owner must call <see cref="UpdateData"/> when
/// settings change, and <see cref="Destroy"/> at the end.
/// </summary>
public sealed class UseInteractor
{
    const UseGUIResult Priced = UseGUIResult.CanAfford | UseGUIResult.CannotAfford;

    readonly QBWorldObjectClient owner;
    readonly TriggerBoxEvents? volume;
    readonly Func<int, bool> useFunction;
    readonly UseInteratorVisualization visuals;

    /// <summary>Whether the local player needed the button on arrival. If they meet the requirements later, they still need it.</summary>
    bool neededButton;

    /// <param name="displayRoot">The parent of the requirement labels.</param>
    /// <param name="volume">Players in this volume can use the object. Null to only show the requirements.</param>
    /// <param name="useFunction">Receives the id of the user's world object. Returns false if the use had no effect.</param>
    /// <param name="labelHeight">Height above the display root.</param>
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

    /// <summary>All requirements for using it.</summary>
    public List<UseRequirement> Requirements { get; } = [];

    /// <summary>Whether it was just used. If so, pressing the button has no effect on any object.</summary>
    public Func<bool>? IsBusy { get; init; }

    /// <summary>Whether the given world object may use it at all.</summary>
    public Func<int, bool>? CheckCanUse { get; init; }

    public int OwnerId => owner.Id;

    /// <summary>Null if the object or its volume has been destroyed.</summary>
    public Collider? Range => volume.OrNull()?.Collider.OrNull();

    /// <summary>
    /// Whether it has a price or unmet requirements. If so, players must press the use button instead of just approaching.
    /// </summary>
    public bool NeedsButton => (EvaluateRequirementsUsability() & Priced) != 0;

    /// <summary>Whether the use icon is shown to the local player, who is near.</summary>
    public bool ShowsIcon => neededButton || EvaluateRequirementsUsability() > UseGUIResult.NoUseButton;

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

    /// <summary>Uses the object, or shows the player which requirements are missing.</summary>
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
        volume.OrNull()?.TriggerEnter -= OnEnter;
        volume.OrNull()?.TriggerExit -= OnExit;
        foreach (var requirement in Requirements)
            requirement.DestroyRequirement();
    }

    void OnEnter(int user)
    {
        if (FindHandler(user).OrNull() is not { } handler)
            return;
        neededButton = NeedsButton;
        handler.AddUseInteractor(this);
    }

    void OnExit(int user) => FindHandler(user).OrNull()?.RemoveUseInteractor(this);

    /// <summary>Only the local player's avatar has a handler.</summary>
    static UseInteractorHandler? FindHandler(int user) =>
        QBGameControllerBase.WOCM.GetWorldObjectClient(user) is { } wo ? wo.SceneObject.Get<UseInteractorHandler>() : null;
}

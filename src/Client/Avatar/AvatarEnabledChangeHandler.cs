namespace Pavuro.Client.Avatar;

/// <summary>Tells when an avatar's scene object is switched on or off.</summary>
public sealed class AvatarEnabledChangeHandler : Component
{
    public event Action? OnEnabled, OnDisabled;

    protected override void OnEnable() => OnEnabled?.Invoke();

    protected override void OnDisable() => OnDisabled?.Invoke();
}

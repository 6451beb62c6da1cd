using Pavuro.Client.World;

namespace Pavuro.Client.Avatars;

/// <summary>Commands of the editor to the builder's avatar.</summary>
public sealed class AvatarCommandsBuildModeManager
{
    /// <summary>Raised when a tool is activated or deactivated, with the data it works on.</summary>
    public event Action<EditorEvent, object?>? OnEnterBuildStateEvent, OnExitBuildStateEvent;

    public event Action<Vector3, Quaternion>? OnSetSpawn;

    public event Action? OnSetToEditMode;

    public LaserCommandsManager LaserCommands { get; } = new();

    public void EnterBuildStateEvent(EditorEvent state, object? data = null) => OnEnterBuildStateEvent?.Invoke(state, data);

    public void ExitBuildStateEvent(EditorEvent state, object? data = null) => OnExitBuildStateEvent?.Invoke(state, data);

    /// <summary>Moves the builder.</summary>
    public void SetSpawn(Vector3 position, Quaternion rotation) => OnSetSpawn?.Invoke(position, rotation);

    /// <summary>Called when the builder returns from a playtest.</summary>
    public void SetToEditMode() => OnSetToEditMode?.Invoke();
}

/// <summary>Commands of the editor to the builder's pointer.</summary>
public sealed class LaserCommandsManager
{
    public event Action<bool>? OnLaserActiveChanged;

    public event Action<byte>? OnCubeMaterialChanged;

    public event Action<LaserPointerState>? OnChangeState;

    public event Action<Vector3>? OnUpdatePosition;

    public event Action<float>? OnActivateLaserForDuration;

    public void SetLaserActiveState(bool isActive) => OnLaserActiveChanged?.Invoke(isActive);

    /// <param name="material">Material of the next cubes.</param>
    public void SetCurrentCubeMaterial(byte material) => OnCubeMaterialChanged?.Invoke(material);

    public void ChangeState(LaserPointerState state) => OnChangeState?.Invoke(state);

    /// <param name="target">End of the pointer's ray.</param>
    public void UpdatePosition(Vector3 target) => OnUpdatePosition?.Invoke(target);

    public void ActivateLaserForDuration(float seconds) => OnActivateLaserForDuration?.Invoke(seconds);
}

/// <summary>The activity of a builder, as shown to other players.</summary>
public enum LaserPointerState
{
    Idle,
    Inserting,
    EditingCube,
    Transforming,
    DeletingCubes,
    SprayCubes,
    PaintCubes,
}

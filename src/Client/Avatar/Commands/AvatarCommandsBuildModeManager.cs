using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>What the editor wants of the builder's figure.</summary>
public sealed class AvatarCommandsBuildModeManager
{
    /// <summary>A tool is taken up or laid aside; told with what it works on.</summary>
    public event Action<EditorEvent, object?>? OnEnterBuildStateEvent, OnExitBuildStateEvent;

    public event Action<Vector3, Quaternion>? OnSetSpawn;

    public event Action? OnSetToEditMode;

    public LaserCommandsManager LaserCommands { get; } = new();

    public void EnterBuildStateEvent(EditorEvent state, object? data = null) => OnEnterBuildStateEvent?.Invoke(state, data);

    public void ExitBuildStateEvent(EditorEvent state, object? data = null) => OnExitBuildStateEvent?.Invoke(state, data);

    /// <summary>Puts the builder somewhere.</summary>
    public void SetSpawn(Vector3 position, Quaternion rotation) => OnSetSpawn?.Invoke(position, rotation);

    /// <summary>He has tried his world out and builds again.</summary>
    public void SetToEditMode() => OnSetToEditMode?.Invoke();
}

/// <summary>What the editor wants of the builder's pointer.</summary>
public sealed class LaserCommandsManager
{
    public event Action<bool>? OnLaserActiveChanged;

    public event Action<byte>? OnCubeMaterialChanged;

    public event Action<LaserPointerState>? OnChangeState;

    public event Action<Vector3>? OnUpdatePosition;

    public event Action<float>? OnActivateLaserForDuration;

    public void SetLaserActiveState(bool isActive) => OnLaserActiveChanged?.Invoke(isActive);

    /// <param name="material">Of the cubes that are put down next.</param>
    public void SetCurrentCubeMaterial(byte material) => OnCubeMaterialChanged?.Invoke(material);

    public void ChangeState(LaserPointerState state) => OnChangeState?.Invoke(state);

    /// <param name="target">Where the pointer ends.</param>
    public void UpdatePosition(Vector3 target) => OnUpdatePosition?.Invoke(target);

    public void ActivateLaserForDuration(float seconds) => OnActivateLaserForDuration?.Invoke(seconds);
}

/// <summary>What a builder does with his pointer, as the others see it.</summary>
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

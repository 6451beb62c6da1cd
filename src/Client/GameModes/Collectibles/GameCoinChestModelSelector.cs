namespace Pavuro.Client.GameModes;

/// <summary>Shows a chest open or closed.</summary>
public sealed class GameCoinChestModelSelector : Component
{
    public MeshRenderer ClosedMesh { get; set; } = null!;

    public MeshRenderer OpenMesh { get; set; } = null!;
}

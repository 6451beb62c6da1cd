using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>The parts of the place where a vehicle waits.</summary>
public sealed class SpawnerObject : ObjectTemplate
{
    public SceneObject UseInteractorRotator { get; set; } = null!;
}

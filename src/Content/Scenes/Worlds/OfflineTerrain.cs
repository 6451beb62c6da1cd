using Pavuro.Client.World;
using Pavuro.Cubes;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>
/// Destructible terrain for a world without a server. It breaks like that of a joined world, but has the same toughness everywhere.
/// </summary>
public sealed class OfflineTerrain
{
    static readonly SceneObject explosion = TerrainEffects.Explosion(), dust = TerrainEffects.CubeDust();

    readonly PhysicalProperties material;

    /// <param name="prototype">With cubes of four units.</param>
    public OfflineTerrain(OfflineCubeWorld world, RuntimePrototypeCubeModel prototype, float toughness = 25)
    {
        material = new() { Toughness = toughness };
        Coarse = world.Show(prototype, 1);
        Fine = world.Show(new(world.Inventory), 2);
        Fine.SceneObject.Transform.Position = new(-1.5f);
    }

    public OfflineCubeModel Coarse { get; }

    public OfflineCubeModel Fine { get; }

    /// <summary>Breaks the ground. Returns false if it is too hard.</summary>
    public bool Break(Vector3 place, Vector3 normal, RuntimeEventType type) =>
        RemoveCubes.Apply(new ExplosionEvent(type, place, normal), Coarse, Fine, _ => material);

    /// <summary>Breaks the ground, with all effects.</summary>
    public void Explode(Vector3 place, Vector3 normal, RuntimeEventType type)
    {
        float radius = ExplosionEvent.GetExplosionValuesStruct(type).Radius;
        SharedWorldObjectGameplayFunctions.DustEfffect(explosion, place, radius);
        if (Break(place, normal, type))
            SharedWorldObjectGameplayFunctions.DustEfffect(dust, place, radius);
    }
}

using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>The clearing in which players edit their avatars. One avatar is on a platform in the middle.</summary>
static class AvatarEditorWorld
{
    const byte Red = 1, DarkRed = 2, Meadow = 10, Grass = 11, Moss = 12, Earth = 8, Wood = 31, DarkWood = 53;

    const int Radius = 34, Flat = 9;

    /// <summary>The size of the platform, in meters.</summary>
    const float PlatformRadius = 1.7f, PlatformHeight = 0.5f, PlatformCell = 0.25f;

    /// <summary>From the avatar's feet to the spawn point that represents it.</summary>
    const float SpawnHeight = 1;

    /// <summary>The position from which the player first looks at it.</summary>
    static readonly Vector3 viewer = new(0, SpawnHeight, -3.2f);

    static readonly Prototype glade = new(0, 1, author: 0, Glade().Cells), platform = new(0, PlatformCell, author: 0, Platform().Cells);

    public static World Create()
    {
        var world = new World();
        int root = world.Root.Id;
        world.CreateModel(WorldObjectType.CubeModel, root, new(0, -PlatformHeight - 0.5f, 0), world.AddPrototype(glade));
        world.CreateModel(WorldObjectType.CubeModel, root, new(0, -PlatformCell / 2, 0),
            world.AddPrototype(platform));
        world.Create(WorldObjectType.SpawnPointBlue, root, viewer);
        world.Create(WorldObjectType.SpawnPointRed, root, new(0, SpawnHeight, 0), Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI));
        return world;
    }

    /// <summary>Flat in the middle, with trees on the slopes around it.</summary>
    static CubeModelBuilder Glade()
    {
        var land = new CubeModelBuilder();
        for (int x = -Radius; x <= Radius; x++)
            for (int z = -Radius; z <= Radius; z++)
            {
                float distance = MathF.Sqrt(x * x + z * z);
                if (distance > Radius)
                    continue;
                int height = HeightAt(x, z);
                land.Fill(x, height - 2, z, x, height - 1, z, Earth);
                land.Put(x, height, z, (x * 7 + z * 13) % 11 == 0 ? Meadow : Grass);
            }
        // In rings, so that no tree hides another.
        for (int tree = 0; tree < 46; tree++)
        {
            float angle = tree * 2.4f, distance = 13 + tree % 5 * 4;
            int x = (int)(distance * MathF.Sin(angle)), z = (int)(distance * MathF.Cos(angle)), ground = HeightAt(x, z),
                height = 3 + tree % 3;
            if (OpennessAt(x, z) > 0.2f)
                continue;
            land.Fill(x, ground + 1, z, x, ground + height, z, DarkWood);
            land.Ball(x, ground + height + 1, z, 2.2f + tree % 2 * 0.6f, tree % 3 == 0 ? Moss : Meadow, height: 2.4f);
        }
        land.Round(Moss, Meadow, Grass);
        return land;
    }

    static int HeightAt(int x, int z)
    {
        float beyond = MathF.Max(0, MathF.Sqrt(x * x + z * z) - Flat);
        float waves = MathF.Min(1, beyond / 6) * 1.2f * MathF.Sin(x * 0.4f) * MathF.Cos(z * 0.33f);
        return (int)(beyond * float.Lerp(0.28f, 0.05f, OpennessAt(x, z)) + waves);
    }

    /// <summary>1 behind the avatar, where the trees leave the sky visible, and 0 beside it.</summary>
    static float OpennessAt(int x, int z) => z <= 0 ? 0 : Math.Clamp(1.6f - 2f * Math.Abs(x) / z, 0, 1);

    /// <summary>Made of planks, with a carpet on top.</summary>
    static CubeModelBuilder Platform()
    {
        var platform = new CubeModelBuilder();
        int reach = (int)(PlatformRadius / PlatformCell);
        for (int x = -reach; x <= reach; x++)
            for (int z = -reach; z <= reach; z++)
            {
                float distance = MathF.Sqrt(x * x + z * z);
                if (distance > reach + 0.4f)
                    continue;
                platform.Put(x, -1, z, DarkWood);
                platform.Put(x, 0, z, distance < reach - 2.2f ? Red : distance < reach - 1.2f ? DarkRed : Wood);
            }
        return platform;
    }
}

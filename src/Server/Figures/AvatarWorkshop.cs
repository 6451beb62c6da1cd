using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>The empty world in which players build their figures.</summary>
static class AvatarWorkshop
{
    public static World Create()
    {
        var world = new World();
        world.Create(WorldObjectType.SpawnPointBlue, world.Root.Id, new Vector3(0, 0, -5));
        world.Create(WorldObjectType.SpawnPointRed, world.Root.Id, new Vector3(0, 0, 5));
        return world;
    }
}

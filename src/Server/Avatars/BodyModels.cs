using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Bodies as they are kept and offered: packages that hold nothing else.</summary>
static class BodyModels
{
    static readonly ObjectKind kind = ObjectKinds.Of(BlueprintType.Body);

    /// <summary>A body as a package, of the cubes that each of its parts shows.</summary>
    public static byte[] Write(Func<ObjectPart, Prototype> model)
    {
        var world = new World();
        var body = world.CreateWhole(kind, world.Root.Id, Vector3.Zero, part => world.AddPrototype(model(part)));
        body.GroupId = -1;
        return world.WritePart(body, running: false);
    }

    /// <summary>The cubes of each part of a kept body.</summary>
    public static Func<ObjectPart, Prototype> Read(byte[] package)
    {
        var world = World.Read(new BytePacker(package));
        return part => world.PrototypeOf(world.PartOf(world.Root, part.Name))!;
    }

    /// <summary>Puts a body into a group of a running world, which never stores it.</summary>
    /// <param name="isOwn">Whether its cubes can be changed without changing those of others who look the same.</param>
    public static WorldObjectNode Create(World world, int group, byte[] package, bool isOwn = false)
    {
        var model = Read(package);
        return world.CreateWhole(kind, group, Vector3.Zero, part => world.AddPrototype(model(part), isTemporary: true, isShared: !isOwn));
    }
}

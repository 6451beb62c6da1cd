using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Saved and offered bodies: packages that contain nothing else.</summary>
static class BodyModels
{
    static readonly ObjectKind kind = ObjectKinds.Of(BlueprintType.Body);

    /// <summary>Writes a body as a package, using the cubes of each part.</summary>
    public static byte[] Write(Func<ObjectPart, Prototype> model)
    {
        var world = new World();
        var body = world.CreateWithParts(kind, world.Root.Id, Vector3.Zero, part => world.AddPrototype(model(part)));
        body.GroupId = -1;
        return world.WritePart(body, running: false);
    }

    /// <summary>Reads the cubes of each part of a saved body.</summary>
    public static Func<ObjectPart, Prototype> Read(byte[] package)
    {
        var world = World.Read(new BytePacker(package));
        return part => world.PrototypeOf(world.PartOf(world.Root, part.Name))!;
    }

    /// <summary>Adds a body to a group of a running world, which never saves it.</summary>
    /// <param name="isOwn">Whether its cubes can change without changing those of other players who look the same.</param>
    public static WorldObjectNode Create(World world, int group, byte[] package, bool isOwn = false)
    {
        var model = Read(package);
        return world.CreateWithParts(kind, group, Vector3.Zero, part =>
            world.AddPrototype(model(part), isTemporary: true, isShared: !isOwn));
    }
}

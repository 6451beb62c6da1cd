/*
 * Builds a server world for tests: a SmallIsland with a lift group, which has two nodes and a
 * platform, plus a car and a wheel that are two Movable blueprints. The local function Mover makes
 * the platform, the car and the wheel, giving them cube models from one shared plate of 5 by 5
 * cubes. Settings name other objects by id, so an object must exist before the settings that point
 * to it are written.
 */
using System.Numerics;
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Client.Tests.Logic;

/// <summary>A small island with a lift, and next to it a car that moves back and forth and carries a wheel.</summary>
static class MovingWorld
{
    /// <summary>
    /// LiftWay is the height of the upper node above the lower one. LiftSpeed goes into the X
    /// component of the platform's Velocity, although the path is vertical.
    /// </summary>
    public const float LiftSpeed = 5, LiftWay = 20, CarWay = 5;

    public static readonly Vector3 Lift = new(0, 30, 0), Car = new(0, 60, 0);

    public static Server.World Create()
    {
        var world = SmallIsland.Create();
        var plate = new Dictionary<IntVector, CubeCell>();
        for (int x = -2; x <= 2; x++)
            for (int z = -2; z <= 2; z++)
                plate[new(x, 0, z)] = new(21);
        var model = world.CreatePrototype(plate, 1);

        var group = world.Create(WorldObjectType.Blueprint, world.Root.Id, Lift);
        var lower = world.Create(WorldObjectType.MovingPlatformNode, group.Id, Vector3.Zero);
        var upper = world.Create(WorldObjectType.MovingPlatformNode, group.Id, new(0, LiftWay, 0));
        var platform = Mover(BlueprintType.MovingPlatform, group.Id, Vector3.Zero,
            new() { { "Velocity", new Vector3(LiftSpeed, 0, 0).ToSerializeString() } });
        // NextNodeMap names nodes by their keys in ChildrenMap, not by object id: 1 (lower) leads
        // to 2 (upper) and back, so the path is a loop.
        group.Data!["BlueprintData"] = new DataDictionary
        {
            { "ClientSideType", (byte)BlueprintType.MovingPlatformGroup },
            { "ChildrenMap", new DataDictionary { { "Platform", platform.Id }, { "1", lower.Id }, { "2", upper.Id } } },
            { "NextNodeMap", new DataDictionary { { "1", 2 }, { "2", 1 } } },
            { "StartNode", 1 },
        };

        // The wheel is created before the car that carries it. The car has the wheel as its parent, which isn't possible.
        var wheel = Mover(BlueprintType.Movable, world.Root.Id, Car + new Vector3(0, 0, 3),
            new() { { "AngularDirection", "0 1 0" }, { "AngularSpeed", 0.5f } });
        var car = Mover(BlueprintType.Movable, world.Root.Id, Car,
            new() { { "Velocity", "1 0 0" }, { "Distance", CarWay }, { "ParentID", wheel.Id } });
        ((DataDictionary)wheel.Data!["BlueprintData"]!).Add("ParentID", car.Id);
        return world;

        // Adds to the settings it receives and stores them in the new object, so callers pass a
        // new dictionary each time.
        WorldObjectNode Mover(BlueprintType kind, int parent, Vector3 place, DataDictionary settings)
        {
            var mover = world.Create(WorldObjectType.Blueprint, parent, place);
            var cubes = world.CreateModel(WorldObjectType.CubeModel, mover.Id, Vector3.Zero, model);
            settings.Add("ClientSideType", (byte)kind);
            settings.Add("ChildrenMap", new DataDictionary { { "movable", cubes.Id } });
            mover.Data!["BlueprintData"] = settings;
            return mover;
        }
    }
}

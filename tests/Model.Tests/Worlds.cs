/*
 * Builds the small world that the package tests write, read and damage. The prototypes come first,
 * then the objects from the root downwards, then the links between them. AddObject puts an object
 * both into the package and into the members of its group, so a group must be added before its
 * content.
 */
using System.Numerics;

namespace Pavuro.Model.Tests;

static class Worlds
{
    /// <summary>Two prototypes, a logic link, an object link, and six objects in two groups. Two more objects belong to a player.</summary>
    public static PavuroDataPackage Sample(int ownerActorNr)
    {
        var package = new PavuroDataPackage { RootIdWo = 100 };
        for (int id = 1; id <= 2; id++)
        {
            var cubes = new Dictionary<IntVector, byte[]>();
            // Prototype 1 gets 3 cubes and prototype 2 gets 6, all in one row along x.
            for (int x = 0; x < 3 * id; x++)
                CubeDataPacker.AddCube(new(x, 0, 0), [7, 1], cubes);
            package.Prototypes[id] =
                new() { ID = id, Scale = 0.25f, InsertedInWorldByProfileID = 9, Data = new() { [QBPrototype.CubesKey] = cubes } };
        }

        AddObject(100, -1, WorldObjectType.Group);
        AddObject(101, 100, WorldObjectType.CubeModel);
        AddObject(102, 100, WorldObjectType.Group);
        AddObject(103, 102, WorldObjectType.PulseBox);
        AddObject(104, 102, WorldObjectType.ModelToggle);
        AddObject(105, 100, WorldObjectType.Fire);
        // The owner is set after adding, which works because AddObject returns the stored object
        // itself. With 0 it has no owner, and the group is treated like the others.
        AddObject(106, 100, WorldObjectType.Group).OwnerActorNr = ownerActorNr;
        AddObject(107, 106, WorldObjectType.Smoke);
        package.Links[1] = new(1, 103, 104, false);
        package.ObjectLinks[1] = new(1, 104, 101, true);
        return package;

        WorldObjectNode AddObject(int id, int groupId, WorldObjectType type)
        {
            var worldObject = new WorldObjectNode
            {
                Id = id, GroupId = groupId, ItemId = 7, WorldObjectType = type,
                Position = new(1, 2, 3), Rotation = Quaternion.Identity, Scale = Vector3.One,
                Data = new()
                {
                    ["prototypeId"] = 1, ["name"] = "object " + id, ["speed"] = 2.5f, ["path"] = new[] { 1f, 2f, 3f },
                    ["settings"] = new DataDictionary { ["on"] = true, ["teams"] = new[] { 1, 2 } },
                },
                RunTimeData = new() { ["health"] = 100f, ["modifiers"] = new DataDictionary() },
            };
            package.WorldObjects.Add(id, worldObject);
            // The root has the group id -1, which no object has, so it joins no group.
            if (package.WorldObjects.GetValueOrDefault(groupId) is WorldObjectNode group)
                group.Members.Add(worldObject);
            return worldObject;
        }
    }
}

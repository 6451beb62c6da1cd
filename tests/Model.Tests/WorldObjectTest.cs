/*
 * Checks the records for world objects, prototypes and items: their links, events, deletion and
 * copies. The copy tests change one side and then look at the other, which reveals any list, array
 * or dictionary that both still share.
 */
using System.Numerics;

namespace Pavuro.Model.Tests;

public class WorldObjectTest
{
    [Fact]
    public void WorldObject_New_IsEmpty()
    {
        var record = new QBWorldObject();
        Assert.Null(record.Data);
        Assert.Empty(record.RunTimeData);
        Assert.Equal((Vector3.Zero, Quaternion.Identity), (record.WorldPosition, record.WorldRotation));
        record = new() { Id = 5, GroupId = -1, WorldObjectType = WorldObjectType.Group };
        Assert.Equal("Group id: 5 groupId: -1 itemId: 0", record.ToString());
    }

    [Fact]
    public void Links_AddedOrRemoved_SetIdsAndRaiseEvents()
    {
        var record = new QBWorldObject { Id = 5 };
        var link = new Link(7, 99, 98, false);
        record.AddOutputLink(link);
        record.AddInputLink(link);
        // Adding a link overwrites its end with the object's own id, so 99 and 98 are lost.
        Assert.Equal((5, 5), (link.OutputWOID, link.InputWOID));

        // The same link was added as output and as input, so its id appears twice.
        Assert.Equal([7, 7], record.LinksForClone);

        var linkCounts = new List<int>();
        // Subscribed after the first link was added, so that one is not recorded. The failed
        // second removal still raises the event, which gives the final 1.
        record.OnOutputLinkChanged += links => linkCounts.Add(links.Count);
        record.AddOutputLink(new(8, 0, 0, false));
        Assert.True(record.RemoveOutputLink(link));
        Assert.False(record.RemoveOutputLink(link));
        Assert.Equal([2, 1, 1], linkCounts);
    }

    [Fact]
    public void ObjectLinks_SameEnds_AreEqual()
    {
        var record = new QBWorldObject();
        record.AddObjectLink(new(1, 10, 20, true));
        Assert.False(record.RemoveObjectLink(new(1, 10, 21, true)));
        // Object links are equal if both ends match. The id and the flag differ here and are
        // ignored.
        Assert.True(record.ContainObjectLink(new(2, 10, 20, false)));
        Assert.True(record.RemoveObjectLink(new(2, 10, 20, false)));
        Assert.Empty(record.ObjectLinkRefs);
    }

    [Fact]
    public void WorldObject_DeepCopy_HasSeparateLinksAndData()
    {
        var record = new QBWorldObject { Id = 5, Data = new() { ["path"] = new[] { 1f } } };
        record.AddOutputLink(new(7, 5, 6, true));
        var copy = record.DeepCopy();

        Assert.NotSame(record.OutputLinkRefs[0], copy.OutputLinkRefs[0]);
        Assert.Equivalent(record.OutputLinkRefs[0], copy.OutputLinkRefs[0]);
        ((float[])copy.Data!["path"]!)[0] = 9;
        // The array inside the data must be copied too, not just the dictionary that holds it.
        Assert.Equal([1f], (float[])record.Data["path"]!);
        copy.AddObjectLink(new());
        Assert.Single(record.ObjectLinkRefs);

        var parameters = record.DeepCopyWorldObjectDataParameters();
        // The order of the keys is checked as well as their presence, so reordering the parameters
        // breaks this test.
        Assert.Equal([3, 0, 1, 2, 9, 10, 4, 5, 6, 7, 8], parameters.Keys.Select(key => (int)key));
        Assert.Equal(record.ToString(), new QBWorldObject(parameters).ToString());
        Assert.NotSame(record.Data, parameters[7]);
    }

    [Fact]
    public void Prototype_LastInstanceRemoved_RaisesEvent()
    {
        var prototype = new QBPrototype { ID = 4 };
        var removedIds = new List<int>();
        prototype.LastInstanceRemoved += (_, removed) => removedIds.Add(removed.PrototypeID);
        // Each write of 0 raises the event, even when the counter was already 0, so two are
        // expected.
        foreach (int instances in new[] { 1, 0, 0, 2 })
            prototype.InstanceCounter = instances;
        Assert.Equal([4, 4], removedIds);
    }

    [Fact]
    public void Prototype_DeepCopy_HasSeparateCubes()
    {
        var prototype = Worlds.Sample(0).Prototypes[1];
        var copy = prototype.DeepCopy();
        // Writes into the cube's own bytes, which a copy of the dictionary alone would still share
        // with the prototype.
        copy.Cubes[default][1] = 99;
        Assert.Equal(1, prototype.Cubes[default][1]);
        copy.Cubes.Clear();
        Assert.True(copy.IsEmpty);
        Assert.False(prototype.IsEmpty);
        // Without its expected entry in Data the prototype can't tell whether it is empty, and
        // throws.
        Assert.Throws<KeyNotFoundException>(() => new QBPrototype { Data = [] }.IsEmpty);
    }

    [Fact]
    public void Item_Deleted_HasNoData()
    {
        var record = new InventoryRecord(1, 2, "Lamp", "It shines", true, 30, 4, 5, 6, IsDeleted: false, [7], IsDefault: false, Slot: 0);
        var item = new QBItem(8, record);
        Assert.Equal("Name: Lamp ItemID: 8 ItemTypeID: 2\nPriceGold: 30 Resellable: True \n", item.ToString());
        Assert.Equal([7], item.Data);
        // The record still holds the 7; the item hides it because of the deleted flag.
        Assert.Null(new QBItem(8, record with { IsDeleted = true }).Data);
    }
}

/*
 * Copies a small tree of objects with CloneBookkeeping and checks the new IDs. The objects are
 * copied first, parents before members, and CopyLinks and CopyObjectLinks then point the links at
 * the copies. The order matters as much as the values, since IDs are handed out one after the
 * other.
 */
namespace Pavuro.Model.Tests;

public class CloneBookkeepingTest
{
    [Fact]
    public void Copy_TreeWithLinks_AssignsIdsInFixedOrder()
    {
        // Object 9 contains 7, 3 and 5, and 3 contains 8. Object 20 is outside.
        var objects = new[] { (9, 1), (7, 9), (3, 9), (5, 9), (8, 3), (20, 1) }
            .ToDictionary(pair => pair.Item1, pair => new WorldObjectNode { Id = pair.Item1, GroupId = pair.Item2, Data = [] });
        // Group 1 isn't in the dictionary, so 9 and 20 become members of nothing.
        foreach (var member in objects.Values)
            objects.GetValueOrDefault(member.GroupId)?.Members.Add(member);
        var links = new[] { new Link(1, 7, 20, false), new Link(2, 5, 7, true), new Link(3, 8, 5, false) }.ToDictionary(link => link.Id);
        foreach (var link in links.Values)
        {
            objects[link.OutputWOID].AddOutputLink(link);
            objects[link.InputWOID].AddInputLink(link);
        }
        var objectLink = new ObjectLink(4, 7, 8, false);
        objects[7].AddObjectLink(objectLink);
        objects[8].AddObjectLink(objectLink);
        objects[3].OwnerActorNr = -1;

        // The first new IDs for objects, links and object links.
        var bookkeeping = new CloneBookkeeping(100, 200, 300);
        var copies = new List<string>();
        Copy(objects[9], 1);
        Assert.Equal(["9 → 100 in 1 of 0", "3 → 101 in 100 of -1", "8 → 102 in 101 of 0", "5 → 103 in 100 of 0", "7 → 104 in 100 of 0"],
            copies);
        // Link 1 leads to object 20, which has no copy, so it is left out. Link 3 comes before
        // link 2: new IDs follow the copied objects, not the old link IDs.
        Assert.Equal([(200, 102, 103, false), (201, 103, 104, true)],
            bookkeeping.CopyLinks(links).Select(link => (link.Id, link.OutputWOID, link.InputWOID, link.IsSet)));
        var copy = Assert.Single(bookkeeping.CopyObjectLinks(new Dictionary<int, ObjectLink> { [4] = objectLink }));
        Assert.Equal((300, 104, 102), (copy.Id, copy.ObjectConnectorWOID, copy.ObjectWOID));

        void Copy(WorldObjectNode source, int group)
        {
            var copy = new WorldObjectNode(bookkeeping.Copy(source, 0, group));
            copies.Add($"{source.Id} → {copy.Id} in {copy.GroupId} of {copy.OwnerActorNr}");
            // The members were added as 7, 3, 5 but are copied as 3, 5, 7.
            foreach (var member in CloneBookkeeping.InCloneOrder(source.Members))
                Copy(member, copy.Id);
        }
    }
}

/*
 * Follows avatars from the avatar editor and the avatar shop into the worlds where other players
 * see them. Clients join in CharacterEditor mode, find the bodies on show with BodiesIn and change
 * a model with Paint, then others join in Play mode and compare what they receive. Many tests mark
 * a head with material 44 in the cell (0, 10, 5), which NoseOf reads back. Dress and InEditor work
 * inside the server's rooms instead of sending requests, and Restart leaves only what was saved.
 */
using System.Net;
using System.Numerics;
using Microsoft.Data.Sqlite;
using Pavuro.Model;

namespace Pavuro.Server.Tests;

public class AvatarTest
{
    [Fact]
    public void Accessories_Changed_AreShownInAllWorldsAndToLateJoiners()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var bob = SimulatedClient.Join(server.Server, "Bob");
        // The same player in a second room. Dress makes its change in the Play room only, so this
        // client shows whether other rooms are told.
        using var builder = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);

        Dress(server, ann,
            wears => wears.AddRange([new(12, AccessorySlotType.Head, 0.1f, 1, "hat"), new(7, AccessorySlotType.Back, 0, 1.5f, "wings")]));
        // One call of Dress arrives as one change with both accessories.
        Assert.Equal(2, Worn(bob.Await<WorldObjectDataChanged>().Data).Length);
        builder.Await<WorldObjectDataChanged>(change => Worn(change.Data).Length == 2);
        // Takes off the wings, which are second in the list. Clients are told about this by a
        // removal, not by a change.
        Dress(server, ann, wears => wears.RemoveAt(1));
        bob.Await<WorldObjectDataRemoved>();

        using var late = SimulatedClient.Join(server.Server);
        Assert.Equal([new(12, AccessorySlotType.Head, 0.1f, 1, "hat")], Worn(BodyOf(late, ann.AvatarId).Data));
        // Bob names the body of Ann's avatar. AvatarOf has to reject this, because players can
        // only dress their own avatar.
        Assert.Throws<RejectedException>(() => server.Ask(QBGameMode.Play,
            room => room.Get<AvatarModule>().AvatarOf(room.Players.First(player => player.Actor == bob.Actor),
                BodyOf(late, ann.AvatarId).Id)));

        server.Restart();
        using var again = SimulatedClient.Join(server.Server, "Ann");
        Assert.Single(Worn(BodyOf(again, again.AvatarId).Data));
    }

    /// <summary>The room of the avatar editor stays open for a while after its player has left.</summary>
    [Fact]
    public void AvatarEditor_AccessoriesChangedInWorldMeanwhile_ShowsThem()
    {
        using var server = new TestServer();
        // The last case takes everything off, so an editor that only added what is new would still
        // show the wings.
        foreach (string[] slots in (string[][])[["hat", "wings"], ["wings"], []])
        {
            // Joins and leaves at once, so the editor's room is already open with the accessories
            // of the previous pass when they change.
            using (SimulatedClient.Join(server.Server, "Ann", QBGameMode.CharacterEditor))
            {
            }
            using (var ann = SimulatedClient.Join(server.Server, "Ann"))
                Dress(server, ann, wears =>
                {
                    // Starts from nothing, so each pass leaves exactly the accessories listed for
                    // it.
                    wears.Clear();
                    wears.AddRange(slots.Select(path => new WornAccessory(7,
                        path == "hat" ? AccessorySlotType.Head : AccessorySlotType.Back, 0, 1, path)));
                });
            using var editor = SimulatedClient.Join(server.Server, "Ann", QBGameMode.CharacterEditor);
            // The editor shows several bodies, and only the active one is the avatar that was
            // dressed in the world.
            var body = editor.World.WorldObjects[editor.Received<ActiveAvatarSent>().Single().Avatar];
            Assert.Equal(slots, Worn(body.Data).Select(worn => worn.Path));
        }
    }

    [Fact]
    public void Avatar_Edited_EverybodySeesTheChanges()
    {
        using var server = new TestServer();
        using var bob = SimulatedClient.Join(server.Server, "Bob");
        using (var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.CharacterEditor))
        {
            var bodies = BodiesIn(ann);
            Assert.Equal(4, bodies.Length);
            // The avatar that Ann moves around with in the editor has another head model than the
            // first body on show. Further down she tries to paint that model as well.
            Assert.NotEqual(ModelOf(ann, BodyOf(ann, ann.AvatarId), "Head"), ModelOf(ann, bodies[0], "Head"));
            // Players wear the active body in worlds, so this has to be the one that is painted,
            // or Bob wouldn't see the nose.
            ann.Ask(new SetActiveAvatar(bodies[2].Id));
            int nose = ModelOf(ann, bodies[2], "Head"), toe = ModelOf(ann, bodies[2], "RLowLeg");
            Paint(ann, nose, new(0, 10, 5), 44);
            // Hair can be outside the space of the head. It could be deleted, but not painted.
            var space = ObjectKinds.Of(BlueprintType.Body).Parts[0].Cubes!;
            // Needs a body whose head has at least one cube outside the space, otherwise First
            // throws.
            var hair = ann.World.Prototypes[nose].Cubes.Keys.First(cell => !space.Holds(cell));
            // Once this is handled the cell is empty, and painting it must still work although
            // it's outside the space. The check for 44 at this cell below proves it.
            ann.Send(new UpdatePrototype(nose, Bytes([new(CubeAction.Deleted, hair)])));
            Paint(ann, nose, hair, 44);
            // Rejected: cubes outside the space of the head, removing a whole part, and changing a body that doesn't show one of her
            // avatars.
            int other = ModelOf(ann, BodyOf(ann, ann.AvatarId), "Head");
            // One cell further out than the nose painted before, and already outside the space.
            Paint(ann, nose, new(0, 10, 6), 44);
            ann.Send(new UpdatePrototype(toe,
                Bytes([.. ann.World.Prototypes[toe].Cubes.Keys.Select(cell => new CubeDelta(CubeAction.Deleted, cell))])));
            Paint(ann, other, new(0, 10, 5), 44);
            // This is the id of her own avatar's group, not of a body on show, so it can't become
            // active.
            Assert.NotEqual(0, ann.Ask(new SetActiveAvatar(BodyOf(ann, ann.AvatarId).GroupId)).ReturnCode);
            Assert.Null(ann.Create(BuiltInItem.Group, ann.World.RootIdWo));
            // Asks the room itself, because the client's copy doesn't tell what the server has
            // accepted.
            Assert.NotEqual(44, InEditor(server, room => room.World.Prototypes[other][new(0, 10, 5)][Face.Top]));
            Assert.Equal(44, InEditor(server, room => room.World.Prototypes[nose][hair][Face.Top]));
            // The editor in another window, opened from another world, shows the same room.
            using var again = SimulatedClient.Join(server.Server, "Ann", QBGameMode.CharacterEditor,
                server.Server.Worlds.Create(new() { Name = "next" }, new()).Value.Id.ToString());
            Assert.Equal(44, NoseOf(again.World.Prototypes[nose]));
            Assert.DoesNotContain(new IntVector(0, 10, 6), again.World.Prototypes[nose].Cubes.Keys);
            Assert.NotEmpty(again.World.Prototypes[toe].Cubes);
            // Clients expect to be alone there.
            ann.Until(() => !ann.Peer.IsConnected);
            Assert.Equal(1, InEditor(server, room => room.Players.Count));
        }
        server.Restart();

        // Bob joins first, so he receives Ann's avatar as a batch when she arrives and not as part
        // of the world.
        using var seer = SimulatedClient.Join(server.Server, "Bob");
        using var shaped = SimulatedClient.Join(server.Server, "Ann");
        var body = BodyOf(shaped, shaped.AvatarId);
        Assert.Equal(44, NoseOf(shaped.World.Prototypes[ModelOf(shaped, body, "Head")]));
        // Other batches can arrive too. The one with Ann's avatar names her as its instigator.
        var told = PavuroDataPackage.Read(new BytePacker(seer.Await<PendingByteDataBatch>(part => part.Instigator == shaped.Actor).Data),
            true);
        Assert.Contains(told.Prototypes.Values, model => NoseOf(model) == 44);

        // Not while building either, because the space isn't checked there.
        using var builder = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        // This is the id of the object for the head, not of its model. Asking for a model of its
        // own is the step before changing it, so the refusal stops the change early.
        int head = (int)Blueprints.Children(BodyOf(builder, builder.AvatarId).Data)!["Head"]!;
        Assert.NotEqual(0, builder.Ask(new RequestWoUniquePrototype(null, head)).ReturnCode);

        // Resets the avatar. Like all accessories, those in other worlds change immediately.
        Dress(server, shaped, wears => wears.Add(new(12, AccessorySlotType.Head, 0, 1, "hat")));
        using var editor = SimulatedClient.Join(server.Server, "Ann", QBGameMode.CharacterEditor);
        int active = editor.Received<ActiveAvatarSent>().Single().Avatar;
        Assert.Equal(0, editor.Ask(new ResetAvatar(active)).ReturnCode);
        // The body is replaced by a new one instead of being changed, so its old id is gone.
        editor.Await<WorldObjectUnregistered>(gone => gone.Object == active);
        // Bob sees the hat disappear in his world, although the reset happened in the editor.
        seer.Await<WorldObjectDataRemoved>(change => change.Object == body.Id);
        // The old room still shows the previous shape to those in it, so the reset is checked with
        // a new client.
        using var reset = SimulatedClient.Join(server.Server, "Ann");
        Assert.DoesNotContain(new IntVector(0, 10, 5),
            reset.World.Prototypes[ModelOf(reset, BodyOf(reset, reset.AvatarId), "Head")].Cubes.Keys);
    }

    [Fact]
    public void PracticeModel_CreatedWhileEditingAvatars_IsUniqueAndRemovedOnLeave()
    {
        using var server = new TestServer();
        int cubes;
        using (var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.CharacterEditor))
        {
            // The one form that is accepted: a cube model that belongs to the player who asks and
            // is removed when she leaves. Each of the next three requests breaks one of these
            // conditions.
            var wish = new RequestBuiltInItem(BuiltInItem.CubeModel, ann.World.RootIdWo, new(1, 21, 0), ann.Actor, StaysOnLeave: false,
                new(0, 10, 0), Quaternion.Identity, Vector3.One);
            ann.Send(wish with { StaysOnLeave = true });
            ann.Send(wish with { Owner = 0 });
            ann.Send(wish with { Kind = BuiltInItem.Group });
            ann.Send(wish);
            // A second practice model is refused while the first exists, so Single below finds
            // just one.
            ann.Send(wish);
            ann.Settle();
            // Looks only at what Ann herself caused and at packages whose root is a cube model,
            // because bodies are sent as batches as well.
            cubes = Assert.Single(ann.Received<PendingByteDataBatch>().Where(part => part.Instigator == ann.Actor)
                .Select(part => PavuroDataPackage.Read(new BytePacker(part.Data), true)),
                part => part.WorldObjects[part.RootIdWo].WorldObjectType == WorldObjectType.CubeModel).Prototypes.Keys.Single();
            Paint(ann, cubes, new(0, 2, 0), 44);
            ann.Settle();
            // Unlike bodies, the practice model can be painted at this position.
            Assert.False(InEditor(server, room => room.World.Prototypes[cubes][new(0, 2, 0)].IsEmpty));
        }
        // Joining again gives access to the room, which stays open for a while. The model has to
        // be gone from it all the same.
        using var again = SimulatedClient.Join(server.Server, "Ann", QBGameMode.CharacterEditor);
        Assert.False(InEditor(server, room => room.World.Prototypes.ContainsKey(cubes)));
    }

    [Fact]
    public void Avatar_SoldByPlayer_CanBeBoughtAndUsed()
    {
        using var server = new TestServer();
        server.Server.Profiles.FindOrCreate("Ann").Change(profile => profile.Level = 5);
        using var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.CharacterEditor);
        var body = BodiesIn(ann)[1];
        Paint(ann, ModelOf(ann, body, "Head"), new(0, 10, 5), 44);
        var offer = new AddAvatarToAvatarShopInventory(body.Id, "Nose");
        // Refused because no picture has been uploaded. The same offer is accepted right after the
        // upload.
        Assert.NotEqual(0, ann.Ask(offer).ReturnCode);
        ann.Ask(new UploadBytes(1, Picture(512)));
        Assert.Equal(0, ann.Ask(offer).ReturnCode);
        Assert.True(new QbAvatarMetaData(new BytePacker(ann.Await<AvatarMetaDataUpdated>().MetaData)).IsOnMarketPlace);

        using (var bob = SimulatedClient.Join(server.Server, "Bob", QBGameMode.CharacterEditor))
        {
            // Five avatars are listed, and Ann's is the only one with a number above 1000.
            var (id, listed) = bob.Received<AvatarShopListed>().SelectMany(list => list.Avatars).Single(avatar => avatar.Key > 1000);
            Assert.Equal(Enumerable.Range(0, 5), bob.Received<AvatarShopListed>().SelectMany(list => list.Avatars.Values)
                .Select(avatar => avatar.Slot));
            Assert.Equal("Nose", listed.Name);
            var buying = new PurchaseProduct(QBProductType.Avatar, new(Avatar: id));
            Assert.Equal(500 - listed.Price, bob.Ask(buying).Read<PurchaseAnswer>().Gold);
            Assert.Equal((short)QBPurchaseReturnCode.AlreadyPurchased, bob.Ask(buying).ReturnCode);
            // The bought avatar arrives as a package of its own, and its root is the new body in
            // Bob's editor.
            var bought = PavuroDataPackage.Read(new BytePacker(bob.Await<PendingByteDataBatch>().Data), true);
            Assert.Equal(0, bob.Ask(new SetActiveAvatar(bought.RootIdWo)).ReturnCode);
            // Bob can't sell it again.
            bob.Ask(new UploadBytes(1, Picture(512)));
            // He has uploaded a picture, so it isn't a missing one that causes the refusal.
            Assert.NotEqual(0, bob.Ask(new AddAvatarToAvatarShopInventory(bought.RootIdWo, "Mine")).ReturnCode);
        }
        // Takes the avatar out of the shop. Bob keeps his copy and still wears it after the
        // restart, while Cid finds only the four other avatars.
        ann.Ask(new DeleteAvatarFromShopInventory(body.Id));
        server.Restart();
        using var wearer = SimulatedClient.Join(server.Server, "Bob");
        Assert.Equal(44, NoseOf(wearer.World.Prototypes[ModelOf(wearer, BodyOf(wearer, wearer.AvatarId), "Head")]));
        using var cid = SimulatedClient.Join(server.Server, "Cid", QBGameMode.CharacterEditor);
        Assert.Equal(4, cid.Received<AvatarShopListed>().Sum(list => list.Avatars.Count));
    }

    [Fact]
    public void AvatarShop_ManyPurchasesAtOnce_AllGetResponses()
    {
        using var server = new TestServer();
        using var bob = SimulatedClient.Join(server.Server, "Bob", QBGameMode.CharacterEditor);
        int before = BodiesIn(bob).Length;
        // Alternates between avatars 1 and 2 without waiting for responses. Of the 30 requests,
        // the first for each avatar succeeds and the other 28 are refused.
        for (int i = 0; i < 30; i++)
            bob.Send(new PurchaseProduct(QBProductType.Avatar, new(Avatar: 1 + i % 2)));
        bob.Until(() => bob.Responses.Count(answer => answer.Code == QBOperationCodes.PurchaseProduct) == 30);
        Assert.Equal(2, bob.Responses.Count(answer => answer is { Code: QBOperationCodes.PurchaseProduct, ReturnCode: 0 }));
        // The bodies are sent apart from the responses and can arrive after them.
        bob.Until(() => BodiesIn(bob).Length == before + 2);
    }

    [Fact]
    public async Task ProfilePage_PlayerHasImages_ShowsTheCurrentAvatar()
    {
        using var server = new TestServer();
        using var web = new HttpClient();
        // The name contains markup, which the page has to show as text.
        using var ann = SimulatedClient.Join(server.Server, "<i>Ann", QBGameMode.CharacterEditor);
        string page = $"{ann.Text("playerProfileURL")}{server.Server.Profiles.Find("<i>Ann")!.Value.Id}/";
        string text = await web.GetStringAsync(page);
        Assert.Contains("&lt;i&gt;Ann", text);
        Assert.DoesNotContain("picture.png", text);

        var bodies = BodiesIn(ann);
        // The picture's content is the index of the body, so the downloaded file shows whose
        // picture it is.
        foreach (int i in (int[])[1, 2])
        {
            ann.Ask(new SetActiveAvatar(bodies[i].Id));
            ann.Ask(new UploadBytes(i, Picture(512, (byte)i)));
            Assert.Equal(0, ann.Ask(new UploadScreenshot(ImageType.Avatar)).ReturnCode);
        }
        // The first avatar has no image, so another one is shown.
        foreach (var (active, shown) in ((int, byte)[])[(1, 1), (2, 2), (0, 2)])
        {
            ann.Ask(new SetActiveAvatar(bodies[active].Id));
            Assert.Contains("picture.png", await web.GetStringAsync(page));
            Assert.Equal(Picture(512, shown), await web.GetByteArrayAsync(page + "picture.png"));
        }
        // Files with much more data than pixels are rejected.
        byte[] picture = Picture(512), large = [.. picture[..^12],
            .. Enumerable.Repeat(Part("tEXt"u8, new byte[200]), 5500).SelectMany(part => part), .. picture[^12..]];
        // The file has 5500 extra parts of 212 bytes in front of its last part, about 1.17 million
        // bytes for an image of normal size. It's sent in two pieces with the same number.
        ann.Ask(new UploadBytes(3, large[..600_000]));
        ann.Ask(new UploadBytes(3, large[600_000..]));
        Assert.Equal(-1, ann.Ask(new UploadScreenshot(ImageType.Avatar)).ReturnCode);
        // Images can be read while something else is being saved.
        var account = server.Server.Profiles.Find("<i>Ann")!;
        // Reads the picture on another thread while Change is still running. If reading waited for
        // the same lock, Wait would give up after 30 seconds and the test would fail instead of
        // hanging.
        account.Change(profile => Assert.True(Task.Run(() => server.Server.Get<AvatarStore>().PictureOf(account.Value)).Wait(30_000)));
        using var nobody = await web.GetAsync(ann.Text("playerProfileURL") + "999/");
        Assert.Equal(HttpStatusCode.NotFound, nobody.StatusCode);
    }

    /// <summary>Otherwise the player would leave, and find the old avatar later.</summary>
    [Fact]
    public void Avatar_DiskFullWhileEditing_PlayerIsNotified()
    {
        // The server calls Writing when it writes, and the lambda reads this variable each time.
        // So the test can fill and empty the disk while the server runs.
        bool isFull = false;
        using var server = new TestServer(options => options.Writing = () => _ = isFull ? throw new SqliteException("Full", 13) : 0);
        using var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.CharacterEditor);
        // Only now, so that joining isn't disturbed. The error code 13 is SQLite's for a full
        // disk.
        isFull = true;
        Paint(ann, ModelOf(ann, BodiesIn(ann)[0], "Head"), new(0, 10, 5), 44);
        Assert.Equal(WorldLimit.Disk, ann.Await<WorldFull>().Limit);
        // Writing has to work again before the client and the server are disposed.
        isFull = false;
    }

    /// <summary>Runs a query in the room where Ann edits her avatars.</summary>
    static T InEditor<T>(TestServer server, Func<Room, T> question) => server.Server.Rooms.Ask(
        new(server.Server.Profiles.Find("Ann")!, 0, QBGameMode.CharacterEditor, ""), question).GetAwaiter().GetResult();

    /// <summary>
    /// Packs the received cubes into a server-side Prototype, whose indexer gives the material of a
    /// single face.
    /// </summary>
    static byte NoseOf(QBPrototype model) => new Prototype(model.ID, 1, 0, CubeDataPacker.WriteRows(model.Cubes))[new(0, 10, 5)][Face.Top];

    /// <summary>
    /// Builds the smallest file with the structure of a PNG: signature, header, data and end. The
    /// side is written in big-endian order, so 512 becomes 2, 0, and it has to fit into 16 bits.
    /// The single data byte only serves to tell pictures apart.
    /// </summary>
    internal static byte[] Picture(int side, byte content = 8) => [0x89, .. "PNG\r\n"u8, 0x1A, (byte)'\n',
        .. Part("IHDR"u8, 0, 0, (byte)(side >> 8), (byte)side, 0, 0, (byte)(side >> 8), (byte)side, 8, 6, 0, 0, 0),
        .. Part("IDAT"u8, content), .. Part("IEND"u8)];

    /// <summary>
    /// The length is written to one byte, so the content can't be longer than 255 bytes. Length,
    /// name and the four bytes at the end add 12 bytes to it.
    /// </summary>
    static byte[] Part(ReadOnlySpan<byte> name, params byte[] content) => [0, 0, 0, (byte)content.Length, .. name, .. content, 0, 0, 0, 0];

    /// <summary>
    /// Has no response. Callers have to wait for something else before they check the result.
    /// </summary>
    static void Paint(SimulatedClient client, int model, IntVector cell, byte material) =>
        client.Send(new UpdatePrototype(model, Bytes([new(CubeAction.Added, cell, new(material))])));

    static byte[] Bytes(CubeDelta[] deltas) => [.. deltas.SelectMany(delta => delta.ToBytes())];

    /// <summary>
    /// Goes from the body to the object of the named part, and from there to the model it shows. A
    /// part that the body doesn't have causes an exception.
    /// </summary>
    static int ModelOf(SimulatedClient client, QBWorldObject body, string part) =>
        (int)client.World.WorldObjects[(int)Blueprints.Children(body.Data)![part]!].Data![QBPrototype.IdKey]!;

    /// <summary>The bodies that the avatar editor shows.</summary>
    static QBWorldObject[] BodiesIn(SimulatedClient client) =>
        [.. client.World.WorldObjects.Values.Where(
            part => part.GroupId == client.World.RootIdWo && part.WorldObjectType == WorldObjectType.Blueprint).OrderBy(body => body.Id)];

    /// <summary>
    /// Changes accessories in the Play room without buying them, so tests can use any number and
    /// path. The player has to be in that room. The result has no meaning; Ask just needs one.
    /// </summary>
    static void Dress(TestServer server, SimulatedClient player, Action<List<WornAccessory>> change) => server.Ask(QBGameMode.Play, room =>
    {
        var avatars = room.Get<AvatarModule>();
        avatars.Dress(avatars.AvatarOf(room.Players.First(other => other.Actor == player.Actor), BodyOf(player, player.AvatarId).Id),
            change);
        return true;
    });

    /// <summary>
    /// An avatar is a group and its body the blueprint in it. The client must already know the
    /// avatar, otherwise First throws.
    /// </summary>
    static QBWorldObject BodyOf(SimulatedClient client, int avatar) =>
        client.World.WorldObjects.Values.First(part => part.GroupId == avatar && part.WorldObjectType == WorldObjectType.Blueprint);

    static WornAccessory[] Worn(DataDictionary? body) => [.. WornAccessory.Read(WornAccessory.DataIn(body))];
}

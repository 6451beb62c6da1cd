using System.Collections;
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.Inventory;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Stage;

/// <summary>
/// Building by script, for worlds that several clients change at the same time. Sends the same operations as the editor, and the server
/// decides.
/// </summary>
static class WorldSteps
{
    const float GlideSeconds = 1;

    /// <summary>Material ids, in the order of the server's catalog.</summary>
    const byte Stone = 21;

    /// <summary>The object that was created or copied last. The following steps refer to it.</summary>
    static int current = -1;

    /// <summary>The group that was created last.</summary>
    static int newestGroup = -1;

    internal static void Register()
    {
        StageSteps.Register("create", Create);
        StageSteps.Register("move", Move);
        StageSteps.Register("copy", Copy);
        StageSteps.Register("group", Group);
        StageSteps.Register("set", Set);
        StageSteps.Register("delete", Delete);
        StageSteps.Register("keep", (_, _) => Keep());
        StageSteps.Register("label", (_, _) => Label());
        // Equal on two clients if their worlds are.
        StageSteps.Values["world"] = () =>
        {
            var things = Registry.WorldObjects.Values.Where(wo => !IsAvatar(wo)).ToList();
            return $"{things.Count} objects, {Digest(WorldListing.Of(things))}";
        };
    }

    static QBWorldObjectClientManagerNetwork Registry =>
        QBGameControllerBase.WOCMOrNull ?? throw new StageException("there is no world yet.");

    static QBWorldObjectClient Current =>
        Registry.GetWorldObjectClient(current) ?? throw new StageException("no object was created, or it was deleted.");

    /// <summary>Whether an object belongs to an avatar. Builders have an additional one.</summary>
    static bool IsAvatar(QBWorldObjectClient? wo) => wo is QBAvatar or QBBuildModeAvatar || wo?.Group is { } group && IsAvatar(group);

    /// <summary>Labels all objects with their type, readable from the front.</summary>
    static IEnumerator Label()
    {
        var turned = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI);
        foreach (var wo in Registry.RootGroup.Children.Where(wo => wo.Position != Vector3.Zero))
        {
            var label = SceneObject.Create("Label", wo.SceneObject);
            label.Transform.LocalRotation = turned;
            label.Transform.Position = wo.WorldPosition + new Vector3(0, 3, 0);
            label.Add(new TextMesh { Value = wo.WorldObjectType.ToString(), Size = 0.35f, Bold = true, Color = Color.White });
        }
        yield break;
    }

    // create cube 3 2 5 | create group 3 2 5 | create "Lever" 3 2 5: an item of the inventory, or of the shop for testing
    static IEnumerator Create(StageScript script, List<string> words)
    {
        BuiltInItem? kind = words.Word(1) switch
        {
            "cube" => BuiltInItem.CubeModel,
            "group" => BuiltInItem.Group,
            _ => null,
        };
        current = -1;
        var world = QBGameControllerBase.Game.World;
        world.InitializedGameQueryData += OnCreated;
        if (kind is { } builtIn)
        {
            QBGameControllerBase.OperationRequests.RequestBuiltInItem(builtIn, Registry.RootGroup.Id, new(1, Stone, 0),
                Position(words, 2), Quaternion.Identity, Vector3.One, localOwner: false, transferOwnershipToServerOnLeave: true);
        }
        else
        {
            var (item, isPreview) = FindItem(words[1]);
            QBGameControllerBase.OperationRequests.AddItemToWorld(item, Registry.RootGroup.Id, Position(words, 2), Quaternion.Identity,
                localOwner: false,
                transferOwnershipToServerOnLeave: true, isPreview);
        }
        return Await(() => current != -1);

        // Other clients create objects, too.
        void OnCreated(object? sender, InitializedGameQueryDataEventArgs created)
        {
            if (created.InstigatorActorNumber != QBGameControllerBase.LocalPlayer.ActorNr)
                return;
            world.InitializedGameQueryData -= OnCreated;
            current = created.RootWO!.Id;
            if (kind == BuiltInItem.Group)
                newestGroup = current;
        }
    }

    static (int Item, bool IsPreview) FindItem(string name)
    {
        var categories = Enum.GetValues<InventoryCategoryType>();
        var screens = QBGameControllerBase.EditModeUI!;
        if (categories.SelectMany(screens.PlayerInventoryRepository!.GetItemsInCategory)
            .FirstOrDefault(item => item.Name == name) is { } owned)
            return (owned.ItemID, false);
        var offered = categories.Except([InventoryCategoryType.CubeModels]).SelectMany(screens.ClientShopRepository!.GetItemsInCategory)
            .FirstOrDefault(item => item.Name == name);
        return offered is null ? throw new StageException($"there is no \"{name}\" to create.") : (offered.ItemID, true);
    }

    /// <summary>Puts a copy into the inventory.</summary>
    static IEnumerator Keep()
    {
        int before = Current.ItemId;
        QBGameControllerBase.OperationRequests.AddWorldObjectToInventory(Current.Id);
        return Await(() => Current.ItemId != before);
    }

    // group: moves the object into the group that was created last
    static IEnumerator Group(StageScript script, List<string> words)
    {
        var (wo, group) = (Current, newestGroup);
        QBGameControllerBase.OperationRequests.TransferWorldObjectsToGroup(group, [wo.Id]);
        return Await(() => wo.GroupId == group);
    }

    // set speed 5: changes one of the object's settings
    static IEnumerator Set(StageScript script, List<string> words)
    {
        var (wo, name) = (Current, words.Word(1));
        object value = words.Number(2);
        // Most settings are integers, and some don't exist before they are set.
        if (wo.Data?.GetValueOrDefault(name) is int || wo.Kind.FindSetting(name)?.Allows(value) == false)
            value = (int)words.Number(2);
        QBGameControllerBase.OperationRequests.UpdateWorldObjectDataPartial(wo.Id, name, value);
        return Await(() => Equals(wo.Data?.GetValueOrDefault(name), value));
    }

    // move 3 2 5: selects the object, moves it there smoothly, and deselects it
    static IEnumerator Move(StageScript script, List<string> words)
    {
        var (wo, to) = (Current, Position(words, 1));
        var requests = QBGameControllerBase.OperationRequests;
        requests.TransferOwnership(wo.Id, QBGameControllerBase.LocalPlayer.ActorNr);
        yield return Await(() => wo.OwnerActorNr == QBGameControllerBase.LocalPlayer.ActorNr);
        var from = wo.Position;
        for (float passed = 0; passed < GlideSeconds; passed += Time.Delta)
        {
            wo.Position = Vector3.Lerp(from, to, passed / GlideSeconds);
            yield return null;
        }
        wo.Position = to;
        requests.TransferOwnership(wo.Id, 0, wo.Transform);
        yield return Await(() => wo.OwnerActorNr == 0);
    }

    static IEnumerator Copy(StageScript script, List<string> words)
    {
        int copy = -1;
        Registry.CloneWorldObjectTreeResponse += OnCopied;
        Registry.CloneWorldObjectTree(Current, localOwner: false, setAsPreviewItem: false, cloneToRootGroup: true);
        yield return Await(() => copy != -1);
        Registry.CloneWorldObjectTreeResponse -= OnCopied;
        current = copy;

        void OnCopied(object? sender, CloneWorldObjectTreeResponseEventArgs answer) => copy = answer.RootId;
    }

    static IEnumerator Delete(StageScript script, List<string> words)
    {
        string reason = "";
        int id = current;
        if (!Current.Delete(Registry, ref reason))
            throw new StageException(reason);
        return Await(() => !Registry.Contains(id));
    }

    static IEnumerator Await(Func<bool> condition) => StageSteps.WaitFor(condition, "the server rejected the change.");

    static Vector3 Position(List<string> words, int index) => new(words.Number(index), words.Number(index + 1), words.Number(index + 2));

    internal static string Digest(string text) =>
        Convert.ToHexStringLower(System.Security.Cryptography.SHA256.HashData(System.Text.Encoding.UTF8.GetBytes(text)))[..8];
}

/*
 * Lets stage scripts dress the local player and edit an avatar, and report or await what the
 * players wear. Register puts the steps, a value and a condition into the tables of StageSteps, so
 * it must run before a script uses them. Steps are iterators that yield while they wait, and
 * failures end in a StageException.
 */
using System.Collections;
using Pavuro.Client.Accessories;
using Pavuro.Client.AvatarEditor;
using Pavuro.Client.Avatars;
using Pavuro.Client.Inventory;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Cubes;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Stage;

/// <summary>Script steps for accessories and avatar editing.</summary>
static class AccessorySteps
{
    internal static void Register()
    {
        StageSteps.Register("wear", (_, words) => Wear([.. words.Skip(1)]));
        StageSteps.Register("shape", Shape);
        // Sorted by actor number, so that the text doesn't depend on the order of the player list.
        StageSteps.Values["wearing"] =
            () => string.Join("; ", QBGameControllerBase.Game.Players.OrderBy(player => player.ActorNr).Select(Describe));
        // At least one player wears an accessory, and all accessories have loaded.
        StageSteps.Conditions["dressed"] = () =>
        {
            // A player without a body gives null, which fails the first test, so the second one
            // can't meet a null. Without players the first test passes, but the second one fails.
            var bodies = QBGameControllerBase.Game.Players.Select(player => BodyOf(player)?.Accessories).ToArray();
            return bodies.All(body => body != null && body.IsComplete)
                && bodies.Any(body => body!.Attached.Count > 0);
        };
    }

    /// <summary>wear toadstool key: buys the accessories if necessary, and puts them on.</summary>
    static IEnumerator Wear(string[] names)
    {
        foreach (string name in names)
        {
            var kind = Array.Find(AccessoryKinds.All, kind => kind.File == name)
                ?? throw new StageException($"there is no accessory {name}.");
            // Nothing waits for an answer between these requests; the loop below finds out whether
            // they worked.
            QBGameControllerBase.OperationRequests.Purchase(new(QBProductType.Accessory, new(Accessory: kind.Number)));
            AccessoryDataManager.Find(kind.Number)?.IsOwned = true;
            QBGameControllerBase.OperationRequests.SetAvatarAccessorySlot(QBGameControllerBase.LocalPlayer.Body!.Id, kind.Number, 0, 1);
        }
        double start = Time.Real;
        // Waits for all names together. The slash makes the whole file name count: "hat" doesn't
        // match a path that ends with "/tophat".
        while (!names.All(name =>
            BodyOf(QBGameControllerBase.LocalPlayer)!.Accessories.Attached.Values.Any(
                worn => worn.Path.EndsWith("/" + name, StringComparison.Ordinal))))
        {
            if (Time.Real - start > StageSteps.Timeout)
                throw new StageException("the player couldn't put it on. Can they afford it?");
            yield return null;
        }
    }

    /// <summary>shape Head 0 10 5 44: adds a cube of that material to the avatar in the avatar editor.</summary>
    static IEnumerator Shape(StageScript script, List<string> words)
    {
        var body = Scenes.FindFirst<AvatarStand>()?.Shown ?? throw new StageException("the avatar editor isn't open.");
        var part = body.GetBodyPart(words.Word(1)) ?? throw new StageException($"the avatar has no part {words[1]}.");
        // In the example, the cell is 0, 10, 5 and the material 44.
        part.AddCube(new((int)words.Number(2), (int)words.Number(3), (int)words.Number(4)), new Cube(new CubeCell((byte)words.Number(5))));
        part.HandleDelta();
        yield return null;
    }

    // The text for a body is equal if its cubes are.
    static string Describe(QBPlayer player) => BodyOf(player) is not { } body ? player.Name
        : $"{player.Name}: " + string.Join(", ",
            body.Accessories.Worn.Select(worn =>
                FormattableString.Invariant($"{AccessoryKinds.Find(worn.Asset)!.File} {worn.Offset:0.##} {worn.Scale:0.##}"))
                .Prepend("body " + WorldSteps.Digest(string.Concat(body.AttachedParts.Select(CubeSteps.CubesOf)))));

    /// <summary>
    /// Null if the player has no world object or it isn't an avatar. Describe then gives just the
    /// name.
    /// </summary>
    static QBBody? BodyOf(QBPlayer player) => (QBGameControllerBase.WOCM.GetWorldObjectClient(player.WoId) as QBAvatar)?.Body;
}

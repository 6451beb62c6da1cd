/*
 * Adds two steps, a value and a condition about clothing and body shape to stage scripts; Register
 * must run before a script can use them. The wear step sends its requests for the local player and
 * then waits, frame by frame, until the accessories are attached. The value and the condition look
 * at the bodies of all players through BodyOf.
 */
using System.Collections;
using Pavuro.Client.Avatar;
using Pavuro.Client.Cosmetics;
using Pavuro.Client.Inventory;
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.Wardrobe;
using Pavuro.Client.World;
using Pavuro.Cubes;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Stage;

/// <summary>What scripts can say about what players wear.</summary>
static class WearSteps
{
    internal static void Register()
    {
        StageSteps.Register("wear", (_, words) => Wear([.. words.Skip(1)]));
        StageSteps.Register("shape", Shape);
        // Sorted by actor number, so the text doesn't depend on the order in which a client lists
        // its players.
        StageSteps.Values["wearing"] =
            () => string.Join("; ", QBGameControllerBase.Game.Players.OrderBy(player => player.ActorNr).Select(Describe));
        // Somebody wears something, and all that anybody wears is there.
        StageSteps.Conditions["dressed"] = () =>
        {
            // An array, because it is gone through twice below. A player without a body leaves a
            // null in it.
            var bodies = QBGameControllerBase.Game.Players.Select(player => BodyOf(player)?.Accessories).ToArray();
            // One missing body already makes the first half false, so the second half never meets
            // a null. Without players the first half is true, but the second is false.
            return bodies.All(body => body != null && body.IsComplete)
                && bodies.Any(body => body!.Attached.Count > 0);
        };
    }

    /// <summary>wear toadstool key: buys what he hasn't and puts it on.</summary>
    static IEnumerator Wear(string[] names)
    {
        foreach (string name in names)
        {
            // An unknown name ends the step here, when the names before it have already been
            // requested.
            var kind = Array.Find(WearKinds.All, kind => kind.File == name)
                ?? throw new StageException($"Nothing to wear is called {name}.");
            QBGameControllerBase.OperationRequests.PurchaseAvatarAccessory(kind.Number);
            // Set at once, without waiting for an answer to the purchase. Does nothing if the
            // accessory isn't found.
            AccessoryDataManager.Find(kind.Number)?.IsOwned = true;
            QBGameControllerBase.OperationRequests.SetAvatarAccessorySlot(QBGameControllerBase.LocalPlayer.Body!.Id, kind.Number, 0, 1);
        }
        // The clock starts after the last request, so all names share one span of patience.
        double start = Time.Real;
        // The slash makes the whole file name count: "hat" doesn't match a path that ends in
        // "/tophat". Without names this is true at once.
        while (!names.All(name =>
            BodyOf(QBGameControllerBase.LocalPlayer)!.Accessories.Attached.Values.Any(
                worn => worn.Path.EndsWith("/" + name, StringComparison.Ordinal))))
        {
            if (Time.Real - start > StageSteps.Patience)
                throw new StageException("he doesn't wear it: can he afford it?");
            yield return null;
        }
    }

    /// <summary>shape Head 0 10 5 44: a cube of that material, where the avatar is shaped that he sees.</summary>
    static IEnumerator Shape(StageScript script, List<string> words)
    {
        var body = Scenes.FindFirst<AvatarStand>()?.Shown ?? throw new StageException("no avatar is shaped here.");
        // Word 0 is the step itself. In "shape Head 0 10 5 44", word 1 is the part, 2 to 4 are the
        // position and 5 is the material.
        var part = body.GetBodyPart(words.Word(1)) ?? throw new StageException($"it has no {words[1]}.");
        part.AddCube(new((int)words.Number(2), (int)words.Number(3), (int)words.Number(4)), new Cube(new CubeCell((byte)words.Number(5))));
        part.HandleDelta();
        yield return null;
    }

    // The body is the same number wherever its cubes are the same.
    static string Describe(QBPlayer player) => BodyOf(player) is not { } body ? player.Name
        : $"{player.Name}: " + string.Join(", ",
            body.Accessories.Worn.Select(worn =>
                FormattableString.Invariant($"{WearKinds.Find(worn.Asset)!.File} {worn.Offset:0.##} {worn.Scale:0.##}"))
                .Prepend("body " + WorldSteps.Digest(string.Concat(body.AttachedParts.Select(CubeSteps.CubesOf)))));

    /// <summary>
    /// Null if there is no such object or it isn't an avatar. Wear relies on the local player
    /// having one.
    /// </summary>
    static QBBody? BodyOf(QBPlayer player) => (QBGameControllerBase.WOCM.GetWorldObjectClient(player.WoId) as QBAvatar)?.Body;
}

using System.Collections;
using Pavuro.Client.Avatars;
using Pavuro.Client.Logic;
using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Stage;

/// <summary>Script steps for levers, links and other logic.</summary>
static class LogicSteps
{
    /// <summary>The state of the logic is recorded at each multiple of this time, so that clients can be compared.</summary>
    const int MeetingMilliseconds = 1000;

    static readonly List<string> seconds = [];
    static LogicObjectManager? watched;
    static int? knownBefore;

    static QBAvatarLocal Player => QBGameControllerBase.LocalPlayerOrNull?.PlayAvatar ?? throw new StageException("there is no avatar.");

    internal static void Register()
    {
        StageSteps.Values["logic"] = Describe;
        StageSteps.Register("use", (_, _) => Use());
        StageSteps.Register("hit", (_, _) => Hit());
    }

    /// <summary>Uses the nearest usable object, as soon as there is one in reach.</summary>
    static IEnumerator Use()
    {
        var hands = Player.SceneObject.Get<UseInteractorHandler>()!;
        for (var search = StageSteps.Search(); !hands.Use();)
            yield return search.MoveNext() ? null : throw new StageException("there is no usable object in reach.");
    }

    /// <summary>Hits the object that the player looks at, as with a weapon.</summary>
    static IEnumerator Hit()
    {
        var eye = Camera.Main!.Transform;
        var himself = Player.WorldIDsRecursive();
        if (!CollisionDetection.QBHit(new(eye.Position, eye.Forward), out var hit, Camera.Main!.Far, himself, (int)LayerFlags.Default)
            || QBGameControllerBase.WOCM.GetWorldObjectClient(hit.WoId)?.GetHitInteractionHandlingWO()?.InteractionDataHandlerBase.OrNull()
                is not { } target)
            throw new StageException("there is no object to hit.");
        target.HandleInteraction(new(InteractionPackageType.RailGunHit), local: false);
        yield break;
    }

    /// <summary>
    /// Returns the next full second of the logic, and all since the last query. Synchronized clients return the same text. One client may
    /// wait for the other, however long that takes, and both still report the same seconds.
    /// </summary>
    static string? Describe()
    {
        var logic = QBGameControllerBase.Game.LogicObjectManager;
        if (watched != logic)
        {
            watched = logic;
            seconds.Clear();
            logic.Computed += Look;
        }
        knownBefore ??= seconds.Count;
        if (seconds.Count == knownBefore)
            return null;
        string found = string.Join(", ", seconds);
        seconds.Clear();
        knownBefore = null;
        return found;
    }

    static void Look()
    {
        if (watched!.TimeStamp % MeetingMilliseconds == 0)
            seconds.Add($"{watched.Count} objects at {watched.TimeStamp} ms: {watched.GetDigest()}");
    }
}

using System.Reflection.Metadata;
using Pavuro.Client.Session;
using Pavuro.Content;
using Pavuro.Engine;

[assembly: MetadataUpdateHandler(typeof(Pavuro.Game.HotReload))]

namespace Pavuro.Game;

/// <summary>Applies saved code immediately under <c>./play watch</c>, and rebuilds what is open, so that changes are visible.</summary>
static class HotReload
{
    static volatile Type[]? changed;

    /// <summary>Called by the runtime, on its own thread.</summary>
    internal static void UpdateApplication(Type[]? types) => changed = [.. changed ?? [], .. types ?? []];

    /// <summary>Called between two frames.</summary>
    internal static void Step()
    {
        if (changed is not { } types)
            return;
        changed = null;
        if (TestScenes.Names.Contains(Scenes.Active.Name))
        {
            Scenes.Load(Scenes.Active.Name);
            return;
        }
        // The whole world consists of copied templates, so the player rejoins it.
        if (types.Any(IsTemplate))
        {
            Scenes.Load(GameLoader.StartScene);
            return;
        }
        // The screens are scenes on top of the running game, which continues.
        foreach (var screens in Scenes.Loaded.Skip(1).ToArray())
        {
            Scenes.Unload(screens);
            Scenes.LoadAdditive(screens.Name);
        }
    }

    static bool IsTemplate(Type type) => type.DeclaringType is { } outer
        ? IsTemplate(outer)
        : type.Assembly == typeof(TestScenes).Assembly && !type.Name.EndsWith("Screens", StringComparison.Ordinal)
            && !type.Name.EndsWith("Notices", StringComparison.Ordinal);
}

using System.Reflection.Metadata;
using Pavuro.Client.Session;
using Pavuro.Content;
using Pavuro.Engine;

[assembly: MetadataUpdateHandler(typeof(Pavuro.Game.HotReload))]

namespace Pavuro.Game;

/// <summary>
/// Under <c>./play watch</c> the code that was saved runs at once. What is open is built anew with it, so that it also shows.
/// </summary>
static class HotReload
{
    static volatile Type[]? changed;

    /// <summary>Called by the runtime, on a thread of its own.</summary>
    internal static void UpdateApplication(Type[]? types) => changed = [.. changed ?? [], .. types ?? []];

    /// <summary>Between two frames.</summary>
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
        // Templates stand everywhere in the world: the player joins again.
        if (types.Any(IsTemplate))
        {
            Scenes.Load(GameLoader.StartScene);
            return;
        }
        // The screens have joined the running game, which goes on below them.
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

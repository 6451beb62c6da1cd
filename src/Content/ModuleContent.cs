using Pavuro.Client.World;

namespace Pavuro.Content;

/// <summary>
/// Adds the templates, screens, samples and test scenes of one module. Nothing needs to be overridden. ModuleContents.cs lists all modules.
/// Scenes only offer slots, and ask each module to fill them.
/// </summary>
abstract class ModuleContent
{
    /// <summary>Adds templates that the game copies: entries that the module names, and effects that appear many times a second.</summary>
    /// <param name="touch">Whether the player uses a touch screen.</param>
    internal virtual void FillPool(TemplatePool pool, bool touch)
    {
    }

    /// <summary>Adds objects that exist as long as the game runs, whatever the mode.</summary>
    /// <param name="root">Holds the game's controller.</param>
    /// <param name="others">Objects that start before <paramref name="root"/>.</param>
    internal virtual void FillGame(SceneObject root, List<SceneObject> others)
    {
    }

    /// <summary>Adds to the screens of every mode, such as notifications and the layer behind all windows.</summary>
    internal virtual void FillScreens(ModeScreens screens)
    {
    }

    /// <summary>Adds to the screens of play mode, including lobby and menu.</summary>
    internal virtual void FillPlay(PlayModeScreens screens)
    {
    }

    /// <summary>Adds to the screens of edit mode.</summary>
    internal virtual void FillBuilding(EditModeScreens screens)
    {
    }

    /// <summary>Adds to the screens of the avatar editor.</summary>
    internal virtual void FillAvatarEditor(AvatarEditorScreens screens)
    {
    }

    /// <summary>Windows to show in the "Screens" scene. Notifications add their own samples.</summary>
    internal virtual IEnumerable<Sample> Samples => [];

    internal virtual IEnumerable<TestScene> Scenes => [];
}

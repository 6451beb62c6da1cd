using Pavuro.Client.World;

namespace Pavuro.Content;

/// <summary>
/// What players see and hear of one area of the game. Nothing needs to be overridden. All areas stand in the list of AreaContents.cs; the
/// scenes only offer places, and ask each area to put there what is its own.
/// </summary>
abstract class AreaContent
{
    /// <summary>What the game copies: the entries that the area names, and its effects that appear many times a second.</summary>
    /// <param name="touch">For players who steer with their fingers.</param>
    internal virtual void FillPool(TemplatePool pool, bool touch)
    {
    }

    /// <summary>What there is as long as the game runs, whatever the mode.</summary>
    /// <param name="root">With the game's controller.</param>
    /// <param name="others">They come to life before it.</param>
    internal virtual void FillGame(SceneObject root, List<SceneObject> others)
    {
    }

    /// <summary>The screens of every mode: notices, and what lies behind all windows.</summary>
    internal virtual void FillScreens(ModeScreens screens)
    {
    }

    /// <summary>The screens of play, lobby and menu among them.</summary>
    internal virtual void FillPlay(PlayModeScreens screens)
    {
    }

    /// <summary>The screens of building.</summary>
    internal virtual void FillBuilding(EditModeScreens screens)
    {
    }

    /// <summary>The screens on which players shape their avatars.</summary>
    internal virtual void FillWardrobe(WardrobeScreens screens)
    {
    }

    /// <summary>Windows as they are to be seen in the scene "Screens". Notices bring their own along.</summary>
    internal virtual IEnumerable<Sample> Samples => [];

    /// <summary>Scenes to try things out.</summary>
    internal virtual IEnumerable<TestScene> Scenes => [];
}

using Pavuro.Client.UI;

namespace Pavuro.Content;

/// <summary>Something that the scene "Screens" shows for a while, under its name.</summary>
sealed record Sample(string Name, Action<ScreenShow> Show)
{
    /// <param name="prepare">Tells the window what it is to show, once it is open.</param>
    internal Sample(string name, Func<SceneObject> template, UIPushOption option = UIPushOption.None, Action<SceneObject>? prepare = null)
        : this(name, show => show.Open(template().Copy(), option, prepare))
    {
    }
}

using Pavuro.Client.UI;

namespace Pavuro.Content;

/// <summary>An element that the "Screens" scene shows for a while, with its name.</summary>
sealed record Sample(string Name, Action<ScreenShow> Show)
{
    /// <param name="prepare">Sets the content of the window after it has opened.</param>
    internal Sample(string name, Func<SceneObject> template, UIPushOption option = UIPushOption.None, Action<SceneObject>? prepare = null)
        : this(name, show => show.Open(template().Copy(), option, prepare))
    {
    }
}

using Pavuro.Client.Avatar;
using Pavuro.Client.Session;

namespace Pavuro.Client.Wardrobe;

/// <summary>Found above a screen: the body whose accessories it changes. Without one, it is the local player's.</summary>
public interface IDressedBody
{
    QBBody? Body { get; }
}

static class DressedBody
{
    /// <summary>Null if there is none.</summary>
    internal static QBBody? FindBody(this Component screen) =>
        screen.FindAbove<IDressedBody>() is { } dressing ? dressing.Body : QBGameControllerBase.LocalPlayer.Body;
}

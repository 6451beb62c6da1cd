using Pavuro.Client.Avatar;
using Pavuro.Client.Session;

namespace Pavuro.Client.Wardrobe;

/// <summary>Found above a screen: whom it dresses. Without one it is the player himself.</summary>
public interface IDressedBody
{
    QBBody? Body { get; }
}

static class DressedBody
{
    /// <summary>Null while there is none.</summary>
    internal static QBBody? FindBody(this Component screen) =>
        screen.FindAbove<IDressedBody>() is { } dressing ? dressing.Body : QBGameControllerBase.LocalPlayer.Body;
}

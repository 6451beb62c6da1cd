/*
 * Implemented by objects that UpdateController calls once in each frame.
 */
namespace Pavuro.Foundation;

public interface IUpdatecontrollerSubscriberUpdate : IUpdatecontrollerSubscriberBase
{
    /// <summary>Once a frame.</summary>
    void UpdateControllerUpdate();
}

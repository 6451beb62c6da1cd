/*
 * Contract for subscribers that want a call in every frame.
 */
namespace Pavuro.Client.Session;

public interface IUpdatecontrollerSubscriberUpdate : IUpdatecontrollerSubscriberBase
{
    /// <summary>Once a frame.</summary>
    void UpdateControllerUpdate();
}

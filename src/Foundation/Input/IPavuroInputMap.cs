namespace Pavuro.Foundation;

/// <summary>Which keys or buttons serve which control.</summary>
public interface IPavuroInputMap
{
    bool GetBooleanControl(PavuroControls control, KeyState keyState);
}

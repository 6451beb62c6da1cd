namespace Pavuro.Engine;

/// <summary>Told when another object, or none, is <see cref="Interface.Selected"/>.</summary>
public interface IDeselect
{
    void OnDeselect();
}

namespace Pavuro.Client.Items;

/// <summary>Shows that bullets hit something.</summary>
public abstract class BulletImpactVisualizer : Component;

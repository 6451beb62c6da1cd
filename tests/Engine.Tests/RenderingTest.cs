namespace Pavuro.Engine.Tests;

/// <summary>
/// Renders into an invisible window. Each test runs in two derived classes: as on machines with a GPU, and as on machines without one.
/// </summary>
public abstract class RenderingTest : EngineTest
{
    private protected RenderingTest(bool simulatesGpu, int width, int height)
    {
        GraphicsDevice.SimulatesGpu = simulatesGpu;
        Assert.Null(Window.Open("Test", width, height, offScreen: true));
    }

    public override void Dispose()
    {
        GraphicsDevice.Current!.ReportErrors();
        Window.Close();
        GraphicsDevice.SimulatesGpu = null;
        base.Dispose();
        Assert.Empty(Errors);
    }
}

namespace Pavuro.Foundation;

/// <summary>Takes reports to those who mend the game. Disposing sends what is still on its way, for a moment.</summary>
public interface IErrorReportClient : IDisposable
{
    void Send(ErrorReport report);
}

Console.WriteLine("pavuro-server");

package com.kt73.vor;

import static java.nio.charset.StandardCharsets.UTF_8;

import java.io.BufferedReader;
import java.io.IOException;
import java.io.InputStreamReader;
import java.io.PrintStream;

/** Runs the stand-in servers, a program that takes commands from this process and ends with it. */
final class StandIn {
    private static PrintStream orders;
    private static BufferedReader answers;

    static void start(String program, String bundle, String settings) throws IOException {
        Process servers = new ProcessBuilder(program, bundle, settings)
                .redirectError(ProcessBuilder.Redirect.INHERIT).start();
        orders = new PrintStream(servers.getOutputStream(), true, UTF_8);
        answers = new BufferedReader(new InputStreamReader(servers.getInputStream(), UTF_8));
    }

    /** Waits until the servers run. They have then written the settings file, which tells the game their addresses. */
    static void waitUntilReady() throws IOException {
        if (!"ready".equals(answers.readLine()))
            throw new IOException("The stand-in servers didn't start");
    }

    /** Sends a command to the servers. Returns "ok", or what's wrong. */
    static synchronized String ask(String order) throws IOException {
        orders.println(order);
        String answer = answers.readLine();
        return answer == null ? "The stand-in servers have ended" : answer;
    }

    /** Notifies the stand-in servers of a payment. The real servers learn of payments from the publisher. */
    static void pay(String order, String product) {
        try {
            if (orders != null)
                ask("paid " + order + " " + product);
        } catch (IOException ended) {
            System.err.println("Host: the payment is lost: " + ended.getMessage());
        }
    }

    /**
     * Prepares the servers for a person who plays, not for a script: the account counts as new, energy and spirit come
     * back as time passes, and other players chat.
     */
    static void comeAlive() throws IOException {
        for (String order : new String[] { "stranger", "every 10 live" })
            if (!"ok".equals(ask(order)))
                throw new IOException("The stand-in servers refused the order: " + order);
    }
}

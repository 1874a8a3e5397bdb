package br.com.borcelo.vendaro;

import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {}
